import { type FormEvent, useState } from 'react'

/** Sends a form once at a time, and knows that it is on its way. */
export function useSubmit(send: (form: FormData) => Promise<void>) {
  const [isBusy, setBusy] = useState(false)

  function submit(event: FormEvent<HTMLFormElement>): void {
    event.preventDefault()
    if (isBusy) return
    const form = event.currentTarget
    hold(form, true)
    void send(new FormData(form)).finally(() => hold(form, false))
  }

  /** While it is on its way nothing can be corrected: a new password would not be the one that he sees. */
  function hold(form: HTMLFormElement, isHeld: boolean): void {
    setBusy(isHeld)
    for (const field of form.querySelectorAll('input')) field.readOnly = isHeld
  }
  return { isBusy, submit }
}

/** Half an address is a slip that its writer can mend at once. */
export const isAddress = (text: string): boolean => /^[^\s@]+@[^\s@]+$/.test(text)

export const typedIn = (form: FormData, field: string): string => String(form.get(field) ?? '')
