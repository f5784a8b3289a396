/** A place on the map, in degrees. */
export interface GeoPoint {
  readonly latitude: number
  readonly longitude: number
}

export const GeoPoint = {
  /** A latitude ends at the poles; a longitude goes on round the earth. */
  of: (latitude: number, longitude: number): GeoPoint => ({
    latitude: Math.min(Math.max(latitude, -90), 90),
    longitude: ((((longitude + 180) % 360) + 360) % 360) - 180,
  }),
}
