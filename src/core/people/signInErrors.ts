import { AppError } from '../tools/AppError.ts'
import type { AppUser } from './AppUser.ts'

/** A refusal by the auth service, with a text for the user. */
export class AuthFailure extends AppError {}

export class WrongPasswordError extends AuthFailure {
  constructor() {
    super('كلمة المرور غير صحيحة.')
  }
}

/** The service has failed, or its message is not fit for users. It is for the log. */
export class UnknownAuthFailure extends Error {}

export class EmailAlreadyRegisteredError extends AuthFailure {
  constructor() {
    super('البريد الإلكتروني مستخدم بالفعل. سجّل الدخول بدلاً من ذلك.')
  }
}

export class LinkExpiredError extends AuthFailure {
  constructor() {
    super('انتهت صلاحية الرابط. يرجى طلب رابط جديد.')
  }
}

/** The address is not confirmed yet. The link for that was sent. */
export class EmailConfirmationRequiredError extends AppError {
  constructor() {
    super('تم إنشاء حسابك! يرجى تأكيد بريدك الإلكتروني ثم تسجيل الدخول.')
  }
}

export class AccountBannedError extends AppError {
  constructor() {
    super('حسابك محظور نهائياً')
  }
}

export class AccountFrozenError extends AppError {
  constructor(reason: string | null) {
    super(reason ?? 'حسابك مجمد مؤقتاً')
  }
}

export class NotSignedInError extends AppError {
  constructor() {
    super('لم يتم تسجيل الدخول.')
  }
}

/** The auth service has ended the session of this device, such as after a new password was chosen on another one. */
export class SessionEndedError extends AppError {
  constructor() {
    super('انتهت جلستك. سجّل الدخول من جديد.')
  }
}

/** Why this account may not be used now; `undefined` when it may. */
export function whyBarred({ isBanned, isFrozen, frozenReason }: AppUser): AppError | undefined {
  if (isBanned) return new AccountBannedError()
  return isFrozen ? new AccountFrozenError(frozenReason) : undefined
}
