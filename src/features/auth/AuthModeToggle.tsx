import styles from './AuthModeToggle.module.css'

export type AuthMode = 'login' | 'signUp'

const labels: readonly [AuthMode, string][] = [
  ['login', 'تسجيل الدخول'],
  ['signUp', 'إنشاء حساب'],
]

interface AuthModeToggleProps {
  mode: AuthMode
  onChange: (mode: AuthMode) => void
}

export function AuthModeToggle({ mode, onChange }: AuthModeToggleProps) {
  return (
    <div className={styles.track} role="tablist" data-mode={mode}>
      {labels.map(([name, label]) => (
        <button key={name} type="button" role="tab" aria-selected={name === mode} onClick={() => onChange(name)}>
          {label}
        </button>
      ))}
    </div>
  )
}
