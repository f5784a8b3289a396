import { backendSettings } from '../backend/backendSettings.ts'

/** Where the map files lie, one a region, named by its id. Without a word in the settings it is the embedded store. */
const place = (import.meta.env.VITE_MAPS_URL || '/storage/v1/s3/uploads/maps').replace(/\/$/, '')

/** As the list of maps keeps it: a file of the backend's own store is named without a host, which may change. */
export const regionLink = (regionId: string): string => `${place}/${regionId}.mbtiles`

export const regionAddress = (regionId: string): string => new URL(regionLink(regionId), backendSettings.address).href
