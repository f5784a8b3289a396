/** True if a newer version than this build is published. Texts that are no versions count as newer when they differ. */
export function isUpdateRequired(latest: string, installed = import.meta.env.INSTALLED_VERSION): boolean {
  const [installedParts, latestParts] = [installed, latest].map((version) => version.split('.'))
  if (!installedParts || !latestParts) return false
  if (![...installedParts, ...latestParts].every((part) => /^\d+$/.test(part))) return latest !== installed
  for (const [place, own] of installedParts.entries()) {
    const published = latestParts[place]
    if (published === undefined) return false
    if (Number(own) !== Number(published)) return Number(own) < Number(published)
  }
  return latestParts.length > installedParts.length
}
