import { plainDigits } from './readNumbers.ts'

/** The digits to dial for a typed telephone number; of several numbers the first, and `undefined` if there is none. */
export function dialled(phone: string): string | undefined {
  // In "+213 (0) 550 …" the zero is for calls from within the country.
  const [written = ''] = /\+?\d[\d\s().-]*/.exec(plainDigits(phone).replace(/(\+\d+\s*)\(0\)/, '$1')) ?? []
  const number = written.replace(/[^+\d]/g, '')
  return /^\+?\d{3,15}$/.test(number) ? number : undefined
}
