import { backendSettings } from '../backend/backendSettings.ts'

/**
 * Where the map files are, one for each region, named after its id. Without `VITE_MAPS_URL` it is the embedded backend.
 */
const place = (import.meta.env.VITE_MAPS_URL || '/storage/v1/s3/uploads/maps').replace(/\/$/, '')

/**
 * The address as the list of maps stores it. A file on the backend itself is stored without the host, which may change.
 */
export const regionLink = (regionId: string): string => `${place}/${regionId}.mbtiles`

export const regionAddress = (regionId: string): string => new URL(regionLink(regionId), backendSettings.address).href
