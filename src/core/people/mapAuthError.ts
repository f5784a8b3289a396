import {
  AuthFailure,
  EmailAlreadyRegisteredError,
  LinkExpiredError,
  UnknownAuthFailure,
  WrongPasswordError,
} from './signInErrors.ts'

const weakPassword = 'كلمة المرور ضعيفة. استخدم 6 أحرف على الأقل.'
const badAddress = 'عنوان البريد الإلكتروني غير صالح.'
const switchedOff = 'تم تعطيل هذا الحساب.'

const texts: Readonly<Record<string, string>> = {
  'Password should be at least 6 characters': weakPassword,
  // The service counts bytes, and an Arabic letter has two.
  'Password cannot be longer than 72 characters':
    'كلمة المرور طويلة جداً. استخدم 72 حرفاً لاتينياً أو 36 حرفاً عربياً على الأكثر.',
  'Unable to validate email address': badAddress,
  'Unable to validate email address: invalid format': badAddress,
  'invalid email': badAddress,
  // Until the project has a mail server of its own, the service writes only to the project's team.
  'Email address not authorized': 'لا يمكن للتطبيق إرسال بريد إلى هذا العنوان.',
  'Email rate limit exceeded': 'محاولات كثيرة. حاول مرة أخرى لاحقاً.',
  'User is banned': switchedOff,
  'User has been banned': switchedOff,
}

/**
 * The text for the user that belongs to a message of the auth service. Some versions of the service end the same
 * message with a full stop.
 */
export function mapAuthError(message: string): AuthFailure | UnknownAuthFailure {
  const words = message.replace(/\.$/, '')
  if (words === 'Invalid login credentials') return new WrongPasswordError()
  if (words === 'User already registered') return new EmailAlreadyRegisteredError()
  const text = Object.hasOwn(texts, words) ? texts[words] : undefined
  if (text) return new AuthFailure(text)
  if (/otp_expired|Token has expired/.test(message)) return new LinkExpiredError()
  return new UnknownAuthFailure(`حدث خطأ: ${message}`)
}
