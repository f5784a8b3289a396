import { atom } from 'jotai/vanilla'
import { type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { todayCell } from '../device/todayCell.ts'
import { type AuthController, authControllerCell, currentUserCell } from '../people/AuthController.ts'
import { adminSettingsStreamCell, freeModeActivatedAtCell, freeModeCell } from '../settings/ConfigController.ts'
import { configServiceCell, type QuotaChanges, type SupabaseConfigService } from '../settings/SupabaseConfigService.ts'
import { attempt } from '../tools/attempt.ts'
import { elapsedSince } from '../tools/elapsedSince.ts'
import { log } from '../tools/log.ts'
import { Readings } from '../tools/Readings.ts'
import { defaultPlans } from './defaultPlans.ts'
import type { Plan } from './Plan.ts'
import { planTimeLeft } from './planTimeLeft.ts'
import { freePlanIn, resolvePlanByName } from './resolvePlanByName.ts'
import { adminServiceCell, type SupabaseAdminService } from './SupabaseAdminService.ts'

export interface PlanState {
  /** The catalogue: the built-in plans until the backend's have been read. */
  readonly plans: readonly Plan[]
  /** What the signed-in user's listings stand under today: the free plan when his own has ended. */
  readonly currentPlan: Plan | null
  /** None for the free plan. In free mode the end that it would have if that mode ended now. */
  readonly planExpiresAt: Date | null
  readonly freeMode: boolean
  /** Milliseconds of the paid plan that wait for the end of free mode. */
  readonly remainingTimeAtFreeze: number | null
}

const loadedPlansCell = atom<readonly Plan[]>([])

/** Computed from what was read, in whatever order that came: the account, the catalogue, the settings. */
export const planStateCell = atom((get): PlanState => {
  get(todayCell)
  const loaded = get(loadedPlansCell)
  const plans = loaded.length ? loaded : defaultPlans
  const freeMode = get(freeModeCell)
  const user = get(currentUserCell)
  const none = { plans, freeMode, planExpiresAt: null, remainingTimeAtFreeze: null }
  if (!user) return { ...none, currentPlan: null }

  const timeLeft = planTimeLeft(user, get(freeModeActivatedAtCell))
  const currentPlan = resolvePlanByName(user.subscriptionPlan, plans, user.customPlan)
  if (currentPlan.isFree || !timeLeft) return { ...none, currentPlan: freePlanIn(plans) }
  return {
    plans,
    currentPlan,
    freeMode,
    planExpiresAt: freeMode || !user.planExpiresAt ? new Date(Date.now() + timeLeft) : user.planExpiresAt,
    remainingTimeAtFreeze: freeMode ? timeLeft : null,
  }
})

const guard = 10_000

/** The catalogue of plans, and the plan of the signed-in user. */
export class PlanController {
  private lastLoadAt = Number.NEGATIVE_INFINITY
  private readonly readings = new Readings()

  constructor(
    private readonly store: Store,
    private readonly admin: SupabaseAdminService,
    private readonly config: SupabaseConfigService,
    private readonly auth: AuthController,
    private readonly ended: AbortSignal,
  ) {}

  /** A failure keeps the plans that are known, and holds back no later try. */
  async loadRenterPlansFromDB({ force = false } = {}): Promise<void> {
    if (!force && elapsedSince(this.lastLoadAt) < guard) return
    await this.readings.share(() => attempt('[PlanController.loadRenterPlansFromDB] error: ', () => this.loadPlans()))
  }

  private async loadPlans(): Promise<void> {
    const since = Date.now()
    const stored = await this.admin.loadRenterPlans()
    this.lastLoadAt = since
    if (this.ended.aborted) return
    const plans = stored.length ? stored : defaultPlans
    this.store.set(loadedPlansCell, plans)
    if (!stored.length && this.isAdmin()) void this.persistRenterPlans(plans)
  }

  /** Reads the user's plan again, which a payment, a booking or an admin may have changed. */
  async refreshFromDB(userId: string): Promise<void> {
    const hasPlans = this.store.get(loadedPlansCell).length > 0
    await Promise.all([this.auth.reloadUser(userId), hasPlans || this.loadRenterPlansFromDB({ force: true })])
    const { currentPlan, planExpiresAt } = this.store.get(planStateCell)
    const daysLeft = this.store.get(currentUserCell)?.subscriptionDaysLeft
    log(`[PlanController.refreshFromDB] Plan: ${currentPlan?.name}, DaysLeft: ${daysLeft}, ExpiresAt: ${planExpiresAt}`)
  }

  /** Writes the whole catalogue; the houses of all owners are then brought in line with it. */
  async persistRenterPlans(plans: readonly Plan[]): Promise<void> {
    await attempt('[PlanController._persistRenterPlans] error: ', async () => {
      await this.admin.updateRenterPlans(plans)
      await this.enforcePlanQuotasForAllUsers()
    })
  }

  /** Brings the houses of all owners in line with their plans. Only admins may. */
  enforcePlanQuotasForAllUsers(): Promise<QuotaChanges> {
    return this.config.enforcePlanQuotasForAllUsers()
  }

  /** Free mode has ended: the plan goes on with what was left of it. The backend has written the same, to the second. */
  resumePlan(freeSince: Date): void {
    const user = this.store.get(currentUserCell)
    const timeLeft = user && planTimeLeft(user, freeSince)
    if (timeLeft) this.auth.syncUser({ ...user, planExpiresAt: new Date(Date.now() + timeLeft) })
  }

  private isAdmin(): boolean {
    return this.store.get(currentUserCell)?.role === 'admin'
  }
}

export const planControllerCell = atom(
  (get) =>
    new PlanController(
      get(storeCell),
      get(adminServiceCell),
      get(configServiceCell),
      get(authControllerCell),
      get(sessionEndCell),
    ),
)

/** Another number than before: the catalogue has changed, or free mode. */
const renterPlansKeyCell = atom((get) => {
  const config = get(adminSettingsStreamCell)
  return config ? config.renterPlansHash + Number(config.freeMode) : 0
})

/** The plans on offer. While somebody watches, a change of theirs on the backend loads them again. */
export const renterPlansCell = atom(
  (get) => get(planStateCell).plans,
  (get) => {
    const store = get(storeCell)
    return store.sub(renterPlansKeyCell, () => void store.get(planControllerCell).loadRenterPlansFromDB())
  },
)
renterPlansCell.onMount = (follow) => follow()
