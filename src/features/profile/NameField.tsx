import { type FormEvent, useState } from 'react'
import CancelIcon from '~icons/ic/round-cancel'
import SaveIcon from '~icons/ic/round-check-circle'
import { useBackStep } from '../../app/navigation/layerContext.ts'
import { defaultName } from '../../core/people/nameChange.ts'
import { directionOfField } from '../../core/tools/direction.ts'
import { textLimits } from '../../core/tools/textLimits.ts'
import styles from './NameField.module.css'

interface NameFieldProps {
  name: string
  onSave: (name: string) => void
  onCancel: () => void
}

/** The field in which the user changes his name, shown in place of the name. The back gesture cancels. */
export function NameField({ name, onSave, onCancel }: NameFieldProps) {
  const [text, setText] = useState(name)
  useBackStep(() => {
    onCancel()
    return true
  })

  function submit(event: FormEvent): void {
    event.preventDefault()
    onSave(text.trim())
  }

  return (
    <form className={styles.form} onSubmit={submit}>
      <input
        type="text"
        // biome-ignore lint/a11y/noAutofocus: the user has just asked for it
        autoFocus
        value={text}
        dir={directionOfField(text)}
        aria-label="اسمك الجديد"
        maxLength={textLimits.line}
        autoComplete="name"
        enterKeyHint="done"
        onFocus={({ target }) => name === defaultName && target.select()}
        onChange={({ target }) => setText(target.value)}
      />
      <button type="submit" className={styles.save} aria-label="حفظ">
        <SaveIcon width={20} height={20} />
      </button>
      <button type="button" className={styles.cancel} aria-label="إلغاء" onClick={onCancel}>
        <CancelIcon width={20} height={20} />
      </button>
    </form>
  )
}
