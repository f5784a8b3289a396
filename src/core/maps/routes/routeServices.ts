/** Addresses of servers that work like OSRM. An empty one is not used. */
export interface RouteServices {
  /** Finds ways for cars, bicycles and walkers. */
  readonly all: string
  /** Finds ways for cars only. */
  readonly cars: string
}

/** The embedded backend finds ways on the roads of its sample map. For a hosted project the build names the servers. */
const own = import.meta.env.VITE_BACKEND_URL ? '' : '/routes/v1'

export const routeServices: RouteServices = {
  all: import.meta.env.VITE_ROUTES_URL || own,
  cars: import.meta.env.VITE_CAR_ROUTES_URL || own,
}
