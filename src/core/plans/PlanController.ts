import { atom } from 'jotai/vanilla'
import { Known } from '../backend/Known.ts'
import { needNetwork } from '../backend/needNetwork.ts'
import { type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { todayCell } from '../device/todayCell.ts'
import type { AppUser } from '../people/AppUser.ts'
import {
  type AuthController,
  authControllerCell,
  currentUserCell,
  currentUserIdCell,
} from '../people/AuthController.ts'
import { adminSettingsStreamCell, freeModeActivatedAtCell, freeModeCell } from '../settings/ConfigController.ts'
import { configServiceCell, type QuotaChanges, type SupabaseConfigService } from '../settings/SupabaseConfigService.ts'
import { AppError } from '../tools/AppError.ts'
import { attempt, errorText } from '../tools/attempt.ts'
import { clockCell } from '../tools/clockCell.ts'
import { elapsedSince } from '../tools/elapsedSince.ts'
import { log } from '../tools/log.ts'
import { Readings } from '../tools/Readings.ts'
import { defaultPlans } from './defaultPlans.ts'
import type { Plan } from './Plan.ts'
import type { PlanState } from './PlanState.ts'
import { planForName } from './planRules.ts'
import { planTimeLeft } from './planTimeLeft.ts'
import { freePlanIn, resolvePlanByName } from './resolvePlanByName.ts'
import type { SubscriptionRequest } from './SubscriptionRequest.ts'
import { adminServiceCell, type PlanChange, type SupabaseAdminService } from './SupabaseAdminService.ts'

const loadedPlansCell = atom<Known<readonly Plan[]>>({ reading: 'awaited' })

/** An admin's change of one plan, until the backend has answered. */
interface PlanEdit {
  readonly name: string
  readonly change: PlanChange
}
const editsCell = atom<readonly PlanEdit[]>([])

/**
 * The plans as the backend holds them. Use this where somebody is to pay, since a built-in price may be wrong. While a
 * page shows anything of a plan, the plans are read again when they change on the backend.
 */
export const knownPlansCell = atom(
  (get): Known<readonly Plan[]> => {
    const known = get(loadedPlansCell)
    const edits = get(editsCell)
    if (!edits.length || !known.value) return known
    const value = known.value.map((plan): Plan => {
      const changes = edits.filter(({ name }) => name === plan.name).map(({ change }) => change)
      return Object.assign({}, plan, ...changes)
    })
    return { ...known, value }
  },
  (get) => {
    const store = get(storeCell)
    return store.sub(adminSettingsStreamCell, () => {
      const config = store.get(adminSettingsStreamCell)
      if (config) void store.get(planControllerCell).loadVersion(config.renterPlansHash)
    })
  },
)
knownPlansCell.onMount = (follow) => follow()

const nowCell = clockCell(() => Date.now())
/** Changes when the user's plan ends: without a network nothing else tells the app. */
const isPastEndCell = atom((get) => {
  const end = get(currentUserCell)?.planExpiresAt
  return !!end && end.getTime() <= get(nowCell)
})

/** Computed from the account, the plans and the settings, in whatever order these were read. */
export const planStateCell = atom((get): PlanState => {
  get(todayCell)
  get(isPastEndCell)
  const plans = get(knownPlansCell).value ?? defaultPlans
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

/** Keeps the catalogue of plans, and the plan of the signed-in user. */
export class PlanController {
  private lastLoadAt = Number.NEGATIVE_INFINITY
  private version: number | undefined
  private readonly readings = new Readings()
  private lastEdit: Promise<void> = Promise.resolve()
  private quotasAreOld = false

  constructor(
    private readonly store: Store,
    private readonly admin: SupabaseAdminService,
    private readonly config: SupabaseConfigService,
    private readonly auth: AuthController,
    private readonly ended: AbortSignal,
  ) {}

  /** Reads the plans, unless that was done a moment ago. A failure keeps the known plans, and doesn't count. */
  async loadRenterPlansFromDB({ force = false } = {}): Promise<void> {
    if (!force && elapsedSince(this.lastLoadAt) < guard) return
    await this.readings.share(() => this.loadPlans())
  }

  /** Reads the plans, unless this version is already known. */
  async loadVersion(version: number): Promise<void> {
    if (version !== this.version) await this.loadRenterPlansFromDB({ force: true })
  }

  private async loadPlans(): Promise<void> {
    const since = Date.now()
    const isNews = this.readings.begin()
    const read = await attempt('[PlanController.loadRenterPlansFromDB] error: ', () => {
      needNetwork()
      return this.admin.loadRenterPlans()
    })
    if (read) this.lastLoadAt = since
    if (this.ended.aborted || !isNews()) return
    this.version = read?.version ?? this.version
    const stored = read?.plans
    this.store.set(loadedPlansCell, (known) => Known.after(known, stored?.length === 0 ? defaultPlans : stored))
    if (stored?.length === 0 && this.isAdmin()) void this.persistRenterPlans(defaultPlans)
  }

  /** Reads the user's plan again. Call when a payment, a booking or an admin may have changed it. */
  async refreshFromDB(userId: string): Promise<void> {
    const hasPlans = this.store.get(loadedPlansCell).value
    await Promise.all([this.auth.reloadUser(userId), hasPlans || this.loadRenterPlansFromDB({ force: true })])
    const { currentPlan, planExpiresAt } = this.store.get(planStateCell)
    const daysLeft = this.store.get(currentUserCell)?.subscriptionDaysLeft
    log(`[PlanController.refreshFromDB] Plan: ${currentPlan?.name}, DaysLeft: ${daysLeft}, ExpiresAt: ${planExpiresAt}`)
  }

  /** Stores the built-in plans on a backend that has none. */
  private async persistRenterPlans(plans: readonly Plan[]): Promise<void> {
    await attempt('[PlanController._persistRenterPlans] error: ', async () => {
      await this.admin.enterRenterPlans(plans)
      await this.enforcePlanQuotasForAllUsers()
    })
  }

  /**
   * For admins: changes one plan for everybody. The change shows at once. Changes are sent one after another, and after
   * the last one the listings of all owners are adjusted to their plans. Raises on a failure; the app then shows again
   * what is stored.
   */
  changePlan(name: string, change: PlanChange): Promise<void> {
    const edit: PlanEdit = { name, change }
    this.store.set(editsCell, (edits) => [...edits, edit])
    const sent = this.lastEdit.then(() => this.sendEdit(edit))
    this.lastEdit = sent.catch(() => {})
    return sent
  }

  private async sendEdit(edit: PlanEdit): Promise<void> {
    try {
      const value = await this.admin.changePlan(edit.name, edit.change)
      // A request that is under way may not know of the change.
      this.readings.outdate()
      this.store.set(loadedPlansCell, { value, reading: 'done' })
      this.quotasAreOld = true
    } catch (error) {
      log(`[PlanController.changePlan] error: ${errorText(error)}`)
      await this.loadRenterPlansFromDB({ force: true })
      throw error
    } finally {
      this.store.set(editsCell, (edits) => edits.filter((other) => other !== edit))
      if (this.quotasAreOld && !this.store.get(editsCell).length) {
        this.quotasAreOld = false
        void attempt('[PlanController.changePlan] quotas: ', () => this.enforcePlanQuotasForAllUsers())
      }
    }
  }

  /** Adjusts the listings of all owners to their plans. Only admins may call this. */
  enforcePlanQuotasForAllUsers(): Promise<QuotaChanges> {
    return this.config.enforcePlanQuotasForAllUsers()
  }

  /** Call when free mode has ended: the plan goes on with the time that was left. The backend stores the same end. */
  resumePlan(freeSince: Date): void {
    const user = this.store.get(currentUserCell)
    const timeLeft = user && planTimeLeft(user, freeSince)
    if (timeLeft) this.auth.syncUser({ ...user, planExpiresAt: new Date(Date.now() + timeLeft) })
  }

  /** Accepts an owner's request for a plan, which runs from now on. */
  acceptSubscriptionRequest(request: SubscriptionRequest): Promise<void> {
    const { plans } = this.store.get(planStateCell)
    return this.decide('acceptSubscriptionRequest', request.userId, () =>
      this.admin.acceptSubscriptionRequest(request, this.adminId(), planForName(plans, request.plan)),
    )
  }

  rejectSubscriptionRequest(request: SubscriptionRequest, reason: string): Promise<void> {
    return this.decide('rejectSubscriptionRequest', request.userId, () =>
      this.admin.rejectSubscriptionRequest(request, this.adminId(), reason),
    )
  }

  /** Takes an acceptance back: the owner gets the previous plan again, and the request is open as before. */
  rollbackSubscriptionAccept(request: SubscriptionRequest): Promise<void> {
    return this.decide('rollbackSubscriptionAccept', request.userId, () =>
      this.admin.rollbackSubscriptionAccept(request),
    )
  }

  /**
   * Gives a user a plan without a request. `user` is the account as the admin sees it. If it has got another plan since,
   * this raises: the admin would take that plan away without knowing it.
   */
  adminActivatePlanForUser(user: Pick<AppUser, 'id' | 'subscriptionPlan'>, plan: Plan, days: number): Promise<void> {
    return this.decide('adminActivatePlanForUser', user.id, async () => {
      const present = (await this.auth.reloadUser(user.id)) ?? user
      if (![user.subscriptionPlan, plan.name].includes(present.subscriptionPlan)) {
        throw new AppError(
          `أصبحت خطة هذا المستخدم ${present.subscriptionPlan ?? 'مجانية'} للتو — راجعها ثم أعد المحاولة`,
        )
      }
      await this.admin.adminActivatePlan(user.id, plan, days)
    })
  }

  /**
   * Sends an admin's decision, and raises if that fails. Then reads the user's record again, without waiting for it.
   */
  private async decide(name: string, userId: string, step: () => Promise<void>): Promise<void> {
    try {
      await step()
    } catch (error) {
      log(`[PlanController.${name}] error: ${errorText(error)}`)
      throw error
    }
    void this.auth.reloadUser(userId)
  }

  private adminId(): string {
    return this.store.get(currentUserIdCell)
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

/** The plans on offer: the built-in ones until the backend's are known. */
export const renterPlansCell = atom((get) => get(planStateCell).plans)
