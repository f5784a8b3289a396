import { isRow } from '../backend/row.ts'
import { Box } from '../device/Box.ts'
import { attempt, errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'

const layout = 1
const keptFor = 24 * 60 * 60 * 1000

/**
 * The bookings that this device has put away, or tried to. The backend may have kept some: this list prevents that they
 * show again, and that every refresh tries to put them away. Where the device refuses storage, the list is lost at the
 * next start.
 */
export class DeletedBookingsCache {
  private box: Box | undefined
  private times = new Map<string, number>()

  async load(): Promise<void> {
    if (this.box) return
    try {
      this.box = await Box.open('deleted_bookings_cache')
      if (this.box.get('cache_version') !== layout) {
        await this.box.clear()
        await this.box.put('cache_version', layout)
      }
      const stored = this.box.get('deleted_ids')
      const young = Date.now() - keptFor
      for (const [id, time] of Object.entries(isRow(stored) ? stored : {})) {
        if (typeof time === 'number' && time >= young) this.times.set(id, time)
      }
      log(`[DeletedBookingsCache] Loaded ${this.times.size} previously-deleted booking IDs`)
    } catch (error) {
      log(`[DeletedBookingsCache] Init failed: ${errorText(error)}`)
    }
  }

  contains(id: string): boolean {
    return this.times.has(id)
  }

  async markDeleted(id: string): Promise<void> {
    this.times.set(id, Date.now())
    const ids = Object.fromEntries(this.times)
    await attempt('[DeletedBookingsCache] Persist failed: ', () => this.box?.put('deleted_ids', ids))
  }
}

/** One for the device, not one for each user. */
export const deletedBookings = new DeletedBookingsCache()
