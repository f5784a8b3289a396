/** A place on the map, in degrees. */
export interface GeoPoint {
  readonly latitude: number
  readonly longitude: number
}

export const GeoPoint = {
  /** The latitude is limited at the poles. The longitude goes on round the earth: 190 becomes -170. */
  of: (latitude: number, longitude: number): GeoPoint => ({
    latitude: Math.min(Math.max(latitude, -90), 90),
    longitude: ((((longitude + 180) % 360) + 360) % 360) - 180,
  }),
}
