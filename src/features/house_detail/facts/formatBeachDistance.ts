/** "850m", "حوالي 1.5 km" */
export function formatBeachDistance(metres: number, isComputed: boolean): string {
  if (metres < 1) return '—'
  const length = metres > 999 ? `${(metres / 1000).toFixed(1)} km` : `${metres}m`
  return isComputed ? `حوالي ${length}` : length
}
