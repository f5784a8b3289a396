import { backendSettings } from '../backend/backendSettings.ts'

/** Where the embedded backend has the map files, one for each region, named after its id. */
const embeddedPlace = '/storage/v1/s3/uploads/maps/'
/** Older lists contain the host by which the admin had opened the app. */
const startOfStored = new RegExp(`^(https?://[^/]+)?${embeddedPlace}`)

/** Where this build finds the map files. */
const place = (import.meta.env.VITE_MAPS_URL || embeddedPlace).replace(/\/*$/, '/')

/**
 * The address as the list of maps stores it: the same for every build, since the list outlives them. `presentLink` says
 * where the file is now.
 */
export const regionLink = (regionId: string): string => `${embeddedPlace}${regionId}.mbtiles`

export const presentLink = (stored: string): string => stored.replace(startOfStored, () => place)

export const regionAddress = (regionId: string): string =>
  new URL(presentLink(regionLink(regionId)), backendSettings.address).href
