/** Addresses of servers that speak as OSRM does; an empty one is not asked. */
export interface RouteServices {
  /** Knows the ways of cars, bicycles and feet. */
  readonly all: string
  /** Knows those of cars alone. */
  readonly cars: string
}

/** The backend of this machine finds ways over the roads of its sample map; a hosted project names what it may use. */
const own = import.meta.env.VITE_BACKEND_URL ? '' : '/routes/v1'

export const routeServices: RouteServices = {
  all: import.meta.env.VITE_ROUTES_URL || own,
  cars: import.meta.env.VITE_CAR_ROUTES_URL || own,
}
