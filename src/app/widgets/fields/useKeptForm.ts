import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { keptForms } from '../../../core/device/keptForms.ts'

interface KeptForm<Form> {
  readonly form: Form
  /** Takes the fields that change, or computes them from the latest form where something was awaited. */
  readonly change: (fields: Partial<Form> | ((form: Form) => Partial<Form>)) => void
  /** Empties the form: it was sent, or the user has given it up. */
  readonly forget: () => void
}

/**
 * A long form whose fields are still there after a reload of the page, or after the phone has taken its memory. Fields
 * may hold pictures. The name stands for this shape of form: whoever changes what a field holds changes the name too.
 */
export function useKeptForm<Form extends object>(name: string, empty: Form): KeptForm<Form> {
  const [form, setForm] = useState(empty)
  /** The latest form, and what was changed in it before the device had answered. */
  const latest = useRef({ form, changed: {} as Partial<Form> })
  /** What is still being read from the device is outdated by it. */
  const timesForgotten = useRef(0)

  function show(next: Form, changed: Partial<Form>): void {
    latest.current = { form: next, changed }
    setForm(next)
  }

  const restore = useEffectEvent((kept: object) => {
    const { changed } = latest.current
    show({ ...empty, ...kept, ...changed }, changed)
  })

  useEffect(() => {
    let isGone = false
    const before = timesForgotten.current
    void keptForms.read(name).then((kept) => {
      if (!isGone && before === timesForgotten.current) restore(kept)
    })
    return () => {
      isGone = true
    }
  }, [name])

  return {
    form,
    change(step) {
      const { form: present, changed } = latest.current
      const fields = typeof step === 'function' ? step(present) : step
      show({ ...present, ...fields }, { ...changed, ...fields })
      void keptForms.write(name, fields)
    },
    forget() {
      timesForgotten.current += 1
      show(empty, {})
      void keptForms.forget(name)
    },
  }
}
