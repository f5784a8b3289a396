import { useStore } from 'jotai'
import { type FormEvent, useState } from 'react'
import NameIcon from '~icons/ic/round-badge'
import PersonIcon from '~icons/ic/round-person'
import VerifiedIcon from '~icons/ic/round-verified'
import { failureText } from '../../core/backend/failureText.ts'
import type { Store } from '../../core/backend/session.ts'
import { authControllerCell, currentUserCell } from '../../core/people/AuthController.ts'
import { defaultName } from '../../core/people/nameChange.ts'
import { errorText } from '../../core/tools/attempt.ts'
import { log } from '../../core/tools/log.ts'
import { showErrorSnackBar, showSuccessSnackBar } from '../messages/snackBars.ts'
import { openDialog } from '../navigation/openSheet.ts'
import look from '../theme/look.module.css'
import { IconTextField } from '../widgets/fields/IconTextField.tsx'
import { ProgressRing } from '../widgets/ProgressRing.tsx'
import styles from './NamePromptDialog.module.css'

/** Asks a new user for a name. The user may leave it for later. */
export function openNamePrompt(store: Store): void {
  const user = store.get(currentUserCell)
  if (!user) return
  const name = user.name === defaultName ? '' : user.name
  void openDialog((close) => <NamePromptDialog name={name} close={close} />, { closesOutside: false })
}

function NamePromptDialog({ name, close }: { name: string; close: () => void }) {
  const store = useStore()
  const [isSaving, setIsSaving] = useState(false)

  async function save(event: FormEvent<HTMLFormElement>): Promise<void> {
    event.preventDefault()
    const typed = String(new FormData(event.currentTarget).get('name')).trim()
    if (typed.length < 2 || isSaving) return
    setIsSaving(true)
    try {
      await store.get(authControllerCell).updateProfile(new Date(), typed)
      close()
      showSuccessSnackBar('تم تعيين اسمك بنجاح!')
    } catch (error) {
      log(`[TaveloShell] Name update failed: ${errorText(error)}`)
      setIsSaving(false)
      showErrorSnackBar(`فشل تحديث الاسم — ${failureText(error)}`)
    }
  }

  return (
    <form className={styles.dialog} onSubmit={(event) => void save(event)}>
      <h2 className={styles.title}>
        <NameIcon width={24} height={24} />
        ما اسمك؟
      </h2>
      <div className={styles.tip}>
        <VerifiedIcon width={20} height={20} />
        <p>
          <strong>ننصحك باستخدام اسمك الحقيقي</strong>
          الاسم الحقيقي يعزز موثوقيتك ويساعدك في الحصول على تقييمات أفضل
        </p>
      </div>
      <IconTextField
        name="name"
        label="مثال: محمد أمين"
        icon={PersonIcon}
        defaultValue={name}
        readOnly={isSaving}
        autoComplete="name"
        enterKeyHint="done"
      />
      <div className={styles.buttons}>
        <button type="button" className={styles.skip} disabled={isSaving} onClick={() => close()}>
          تخطي
        </button>
        <button type="submit" className={`${look.filledButton} ${styles.save}`} disabled={isSaving}>
          {isSaving ? <ProgressRing size={18} /> : 'حفظ'}
        </button>
      </div>
    </form>
  )
}
