import ShieldIcon from '~icons/ic/outline-shield'
import { openDialog } from '../../app/navigation/openSheet.ts'
import styles from './AdminAccessDialog.module.css'

/** Asks who has found the hidden entry whether he means it. */
export async function askForAdminAccess(): Promise<boolean> {
  return (await openDialog<boolean>((close) => <AdminAccessDialog answer={close} />)) ?? false
}

function AdminAccessDialog({ answer }: { answer: (goesOn: boolean) => void }) {
  return (
    <div className={styles.dialog}>
      <ShieldIcon width={40} height={40} />
      <h2>الوصول كمسؤول</h2>
      <p>هل تريد الدخول إلى لوحة تحكم المسؤول؟</p>
      <div className={styles.buttons}>
        <button type="button" className={styles.cancel} onClick={() => answer(false)}>
          إلغاء
        </button>
        <button type="button" className={styles.goOn} onClick={() => answer(true)}>
          متابعة
        </button>
      </div>
    </div>
  )
}
