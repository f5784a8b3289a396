import DeleteIcon from '~icons/ic/round-delete'
import { showErrorSnackBar, showSuccessSnackBar } from '../../app/messages/snackBars.ts'
import look from '../../app/theme/look.module.css'
import { askToConfirm } from '../../app/widgets/ConfirmDialog.tsx'
import { Example } from '../Example.tsx'

export const title = 'Questions and messages'

const question = {
  title: 'حذف المنزل؟',
  message: 'سيُحذف منزل عبد الرحمان بن عبد القادر المطل على كورنيش جيجل نهائياً، ولا يمكن التراجع عن ذلك.',
  accentColor: 'var(--error)',
  icon: DeleteIcon,
  confirmLabel: 'حذف',
}

export default function Frame() {
  return (
    <>
      <Example name="askToConfirm">
        <button type="button" className={look.filledButton} onClick={() => void askToConfirm(question)}>
          سؤال بجوابين
        </button>
        <button
          type="button"
          className={look.outlinedButton}
          onClick={() => void askToConfirm({ ...question, cancelLabel: null })}
        >
          سؤال بجواب واحد
        </button>
      </Example>
      <Example name="snack bars">
        <button type="button" className={look.filledButton} onClick={() => showSuccessSnackBar('تم حفظ المنزل بنجاح')}>
          رسالة نجاح
        </button>
        <button
          type="button"
          className={look.outlinedButton}
          onClick={() => showErrorSnackBar('تعذر حفظ المنزل. تحقق من اتصالك بالإنترنت ثم حاول مرة أخرى')}
        >
          رسالة خطأ
        </button>
      </Example>
    </>
  )
}
