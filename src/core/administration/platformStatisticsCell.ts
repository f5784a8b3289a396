import { readFamily } from '../backend/readFamily.ts'
import { isRow, type Row, real, row, text, whole } from '../backend/row.ts'
import { clientCell } from '../backend/session.ts'
import { tryTwice } from '../backend/tryTwice.ts'

/** Numbers by their names, such as "2026-01" or "Pro". */
export type Figures = Readonly<Record<string, number>>

/** The figures of the platform, as the backend counts them. */
export interface PlatformStatistics {
  readonly acceptedRequests: number
  readonly revenue: number
  readonly revenueByPlan: Figures
  readonly revenueByMonth: Figures
  readonly signUpsByMonth: Figures
  readonly activeSubscriptions: number
  readonly endedThisMonth: number
  readonly ownerRating: number
  /** How many there are of each status. */
  readonly bookings: Figures
  /** Only enabled ones. */
  readonly houses: number
  readonly wilayas: readonly { readonly name: string; readonly count: number }[]
  readonly propertyTypes: Figures
  readonly mostViewed: readonly { readonly id: string; readonly title: string; readonly views: number }[]
}

const figures = (value: unknown): Figures =>
  Object.fromEntries(Object.entries(isRow(value) ? value : {}).map(([name, count]) => [name, real(count)]))
const rows = (value: unknown): Row[] => (Array.isArray(value) ? value.map(row) : [])

const fromJson = (answer: Row): PlatformStatistics => ({
  acceptedRequests: whole(answer.acceptedRequests),
  revenue: real(answer.revenue),
  revenueByPlan: figures(answer.revenueByPlan),
  revenueByMonth: figures(answer.revenueByMonth),
  signUpsByMonth: figures(answer.signUpsByMonth),
  activeSubscriptions: whole(answer.activeSubscriptions),
  endedThisMonth: whole(answer.endedThisMonth),
  ownerRating: real(answer.ownerRating),
  bookings: figures(answer.bookings),
  houses: whole(answer.houses),
  wilayas: rows(answer.wilayas).map(({ name, count }) => ({ name: text(name), count: whole(count) })),
  propertyTypes: figures(answer.propertyTypes),
  mostViewed: rows(answer.mostViewed).map(({ id, title, views }) => ({
    id: text(id),
    title: text(title),
    views: whole(views),
  })),
})

/** Only admins may read it. Setting the cell reads the figures again. */
export const platformStatisticsCell = readFamily('[adminStatsProvider] not read: ', async (store) => {
  const p_time_zone = Intl.DateTimeFormat().resolvedOptions().timeZone
  return tryTwice(async () => {
    const { data, error } = await store.get(clientCell).rpc('admin_get_statistics', { p_time_zone })
    if (error) throw error
    return fromJson(row(data))
  })
})('all')
