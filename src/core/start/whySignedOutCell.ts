import { atom } from 'jotai/vanilla'
import type { AppError } from '../tools/AppError.ts'

/**
 * Why the user was signed out without asking for it. Set it in the store with which the sign-in page will be shown.
 */
export const whySignedOutCell = atom<AppError | undefined>(undefined)
