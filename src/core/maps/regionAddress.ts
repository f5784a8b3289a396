import { backendSettings } from '../backend/backendSettings.ts'

/** Where the map files lie, one a region, named by its id. Without a word in the settings it is the embedded store. */
const place = import.meta.env.VITE_MAPS_URL || `${backendSettings.address}/storage/v1/s3/uploads/maps`

export const regionAddress = (regionId: string): string => `${place.replace(/\/$/, '')}/${regionId}.mbtiles`
