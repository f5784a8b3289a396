import { type Row, real, text, textOrNone, texts, whole, wholeOrNone } from '../backend/row.ts'
import { parseBoolValue, parseDateTimeValue } from '../tools/values.ts'
import { UserRole } from './UserRole.ts'

/** An account as the app knows it: the signed-in user's, or one in an admin's list. */
export interface AppUser {
  readonly id: string
  readonly name: string
  readonly email: string
  readonly role: UserRole
  readonly qrConfirmations: number
  readonly qrTotal: number
  readonly ownerRatingCount: number
  readonly trustPoints: number
  readonly subscriptionDaysLeft: number
  readonly displayId: number | null
  readonly emailVerified: boolean
  readonly isActive: boolean
  readonly isBanned: boolean
  readonly isFrozen: boolean
  /** False for an account that can only sign in with Google. */
  readonly hasPassword: boolean
  readonly ownerRating: number
  readonly profilePicColor: string | null
  readonly frozenReason: string | null
  readonly subscriptionPlan: string | null
  readonly photoUrl: string | null
  readonly subscriptionActivatedAt: Date | null
  readonly planExpiresAt: Date | null
  readonly lastAdWatchTime: Date | null
  readonly createdAt: Date | null
  readonly lastNameChangeAt: Date | null
  readonly savedHouses: readonly string[]
  readonly bookingsCompleted: number
  readonly bookingsCancelled: number
  readonly bookingsNoshow: number
  readonly renterBookingsCompleted: number
  readonly renterQrConfirmations: number
  /** The plan that was made for this user alone, as stored. */
  readonly customPlan: unknown
}

const dateText = (date: Date | null) => date?.toISOString() ?? null

export const AppUser = {
  fromJson(row: Row): AppUser {
    return {
      id: text(row.id),
      name: textOrNone(row.name) ?? text(row.display_name),
      email: text(row.email),
      role: UserRole.parse(row.role ?? row.user_type),
      qrConfirmations: whole(row.qr_confirmations),
      qrTotal: whole(row.qr_total),
      ownerRatingCount: whole(row.owner_rating_count),
      trustPoints: whole(row.trust_points),
      subscriptionDaysLeft: whole(row.subscription_days_left),
      displayId: wholeOrNone(row.display_id),
      emailVerified: parseBoolValue(row.email_verified, false),
      isActive: parseBoolValue(row.is_active, true),
      isBanned: parseBoolValue(row.is_banned, false),
      isFrozen: parseBoolValue(row.is_frozen, false),
      hasPassword: parseBoolValue(row.has_password, true),
      ownerRating: real(row.owner_rating),
      profilePicColor: textOrNone(row.profile_pic_color),
      frozenReason: textOrNone(row.frozen_reason),
      subscriptionPlan: textOrNone(row.subscription_plan),
      photoUrl: textOrNone(row.photo_url),
      subscriptionActivatedAt: parseDateTimeValue(row.subscription_activated_at),
      planExpiresAt: parseDateTimeValue(row.plan_expires_at),
      lastAdWatchTime: parseDateTimeValue(row.last_ad_watch_time),
      createdAt: parseDateTimeValue(row.created_at),
      lastNameChangeAt: parseDateTimeValue(row.last_name_change_at),
      savedHouses: texts(row.saved_houses),
      bookingsCompleted: whole(row.bookings_completed),
      bookingsCancelled: whole(row.bookings_cancelled),
      bookingsNoshow: whole(row.bookings_noshow),
      renterBookingsCompleted: whole(row.renter_bookings_completed),
      renterQrConfirmations: whole(row.renter_qr_confirmations),
      customPlan: row.custom_plan ?? null,
    }
  },

  /** The columns that the app sends. Counters and the id belong to the database. */
  toJson(user: AppUser): Row {
    return {
      name: user.name,
      email: user.email,
      role: user.role,
      email_verified: user.emailVerified,
      profile_pic_color: user.profilePicColor,
      is_active: user.isActive,
      is_banned: user.isBanned,
      is_frozen: user.isFrozen,
      frozen_reason: user.frozenReason,
      subscription_plan: user.subscriptionPlan,
      subscription_days_left: user.subscriptionDaysLeft,
      subscription_activated_at: dateText(user.subscriptionActivatedAt),
      plan_expires_at: dateText(user.planExpiresAt),
      photo_url: user.photoUrl,
      has_password: user.hasPassword,
      saved_houses: user.savedHouses,
      last_ad_watch_time: dateText(user.lastAdWatchTime),
      last_name_change_at: dateText(user.lastNameChangeAt),
    }
  },
}
