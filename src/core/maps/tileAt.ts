/** The tile that contains a place, counted from the north-west as maps ask for it. */
export function tileAt(latitude: number, longitude: number, zoom: number): { column: number; row: number } {
  const share = (1 - Math.asinh(Math.tan((latitude * Math.PI) / 180)) / Math.PI) / 2
  const inMap = (place: number) => Math.min(Math.max(Math.floor(place * 2 ** zoom), 0), 2 ** zoom - 1)
  return { column: inMap((longitude + 180) / 360), row: inMap(share) }
}
