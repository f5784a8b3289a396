import LogoutIcon from '~icons/ic/round-logout'
import press from '../../theme/press.module.css'
import styles from './buttons.module.css'

export function LogoutButton({ onTap }: { onTap: () => void }) {
  return (
    <button type="button" className={`${styles.logout} ${press.pressable}`} onClick={onTap}>
      <LogoutIcon width={20} height={20} />
      تسجيل الخروج
    </button>
  )
}
