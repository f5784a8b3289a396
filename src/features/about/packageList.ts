import { fetchWithPatience } from '../../core/backend/fetchWithPatience.ts'
import type { BundledPackage } from './BundledPackage.ts'

let packages: readonly BundledPackage[] = []

/** What the app is built from: a file that is written with each build. */
export const packageList = {
  /** To be awaited before a page shows it. */
  async load(): Promise<void> {
    if (packages.length > 0) return
    const response = await fetchWithPatience('/packages.json')
    if (!response.ok) throw new Error(`packages.json: ${response.status}`)
    packages = await response.json()
  },
  all: () => packages,
}
