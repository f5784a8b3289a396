import type { FeatureCollection, Geometry } from 'geojson'
import type { GeoPoint } from '../../core/maps/GeoPoint.ts'

const positionOf = ({ latitude, longitude }: GeoPoint) => [longitude, latitude]

const data = (geometry: Geometry | undefined, properties = {}): FeatureCollection => ({
  type: 'FeatureCollection',
  features: geometry ? [{ type: 'Feature', properties, geometry }] : [],
})

/** A place in the form that maps read. Without a place the data are empty. */
export const placeData = (place: GeoPoint | undefined, properties = {}): FeatureCollection =>
  data(place && { type: 'Point', coordinates: positionOf(place) }, properties)

export const lineData = (places: readonly GeoPoint[]): FeatureCollection =>
  data(places.length > 1 ? { type: 'LineString', coordinates: places.map(positionOf) } : undefined)
