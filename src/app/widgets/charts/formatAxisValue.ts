/** "2.5M", "15.0K", "750", "11.5": beside an axis the decimal is written even where it is 0. */
export function formatAxisValue(value: number): string {
  if (value >= 1_000_000) return `${(value / 1_000_000).toFixed(1)}M`
  if (value >= 1000) return `${(value / 1000).toFixed(1)}K`
  return Number.isInteger(value) ? String(value) : value.toFixed(1)
}
