import DeleteIcon from '~icons/ic/round-delete-outline'
import press from '../../theme/press.module.css'
import styles from './buttons.module.css'

export function DeleteAccountButton({ onTap }: { onTap: () => void }) {
  return (
    <button type="button" className={`${styles.deleteAccount} ${press.pressable}`} onClick={onTap}>
      <DeleteIcon width={20} height={20} />
      حذف الحساب
    </button>
  )
}
