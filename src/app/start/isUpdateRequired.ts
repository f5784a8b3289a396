/** The version that this build compares against the newest published one. */
const installedVersion = '1.0.1'

/** Is a newer version published? Texts that are no versions count as newer when they differ. */
export function isUpdateRequired(latest: string): boolean {
  const [installedParts, latestParts] = [installedVersion, latest].map((version) => version.split('.'))
  if (!installedParts || !latestParts) return false
  if (![...installedParts, ...latestParts].every((part) => /^\d+$/.test(part))) return latest !== installedVersion
  for (const [place, installed] of installedParts.entries()) {
    const published = latestParts[place]
    if (published === undefined) return false
    if (Number(installed) !== Number(published)) return Number(installed) < Number(published)
  }
  return latestParts.length > installedParts.length
}
