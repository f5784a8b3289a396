import type { ChangeEvent } from 'react'
import { plainDigits } from '../../../core/tools/readNumbers.ts'

/**
 * For a number that people copy, such as an account, a key or a telephone number. It runs from left to right, and
 * Arabic digits become plain ones while they are typed, since nothing else converts them.
 */
export const digitField = (onChange: (text: string) => void) => ({
  'data-digits': true,
  onChange({ target }: ChangeEvent<HTMLInputElement>): void {
    const typed = plainDigits(target.value)
    if (typed !== target.value) {
      const cursor = target.selectionStart
      target.value = typed
      target.setSelectionRange(cursor, cursor)
    }
    onChange(typed)
  },
})
