import type { KeyboardEvent, ReactNode } from 'react'
import type { Icon } from '../../app/Icon.ts'
import { textLimits } from '../../core/tools/textLimits.ts'
import styles from './TextBar.module.css'

interface TextBarProps {
  text: string
  hint: string
  onChange: (text: string) => void
  onSend: () => void
  icon: Icon
  isDisabled?: boolean
  /** What else can be sent. */
  children?: ReactNode
}

/** The lower end of a conversation: a box that grows with its text, and the button that sends it. */
export function TextBar({ text, hint, onChange, onSend, icon: Icon, isDisabled = false, children }: TextBarProps) {
  function submit(event: KeyboardEvent): void {
    if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return
    event.preventDefault()
    onSend()
  }

  return (
    <footer className={styles.bar}>
      {children}
      <textarea
        className={styles.box}
        rows={1}
        value={text}
        placeholder={hint}
        aria-label={hint}
        dir="auto"
        enterKeyHint="send"
        maxLength={textLimits.text}
        disabled={isDisabled}
        onChange={({ target }) => onChange(target.value)}
        onKeyDown={submit}
      />
      <button
        type="button"
        className={styles.send}
        aria-label="إرسال"
        disabled={isDisabled}
        // The keyboard would close after each text.
        onPointerDown={(event) => event.preventDefault()}
        onClick={onSend}
      >
        <Icon width={22} height={22} />
      </button>
    </footer>
  )
}
