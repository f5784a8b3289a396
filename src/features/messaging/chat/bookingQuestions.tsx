import BlockIcon from '~icons/ic/round-block'
import InfoIcon from '~icons/ic/round-info'
import NoPhoneIcon from '~icons/ic/round-phone-disabled'
import CodeIcon from '~icons/ic/round-qr-code'
import TrustIcon from '~icons/ic/round-trending-down'
import UndoIcon from '~icons/ic/round-undo'
import WarningIcon from '~icons/ic/round-warning-amber'
import type { Icon } from '../../../app/Icon.ts'
import { openDialog } from '../../../app/navigation/openSheet.ts'
import look from '../../../app/theme/look.module.css'
import { BookingDialogButton } from '../../../app/widgets/buttons/BookingDialogButton.tsx'
import { DialogCard } from '../../../app/widgets/cards/DialogCard.tsx'
import styles from './bookingQuestions.module.css'

interface Note {
  readonly icon: Icon
  readonly color: string
  readonly text: string
}

interface Question {
  readonly icon: Icon
  readonly color: string
  readonly title: string
  readonly question: string
  /** What follows from a yes. */
  readonly notes: readonly Note[]
  readonly no: string
  readonly yes: string
}

export const askToUndoAcceptance = () =>
  ask({
    icon: UndoIcon,
    color: 'var(--warning)',
    title: '🔄 تراجع عن القبول',
    question: 'هل أنت متأكد من التراجع عن قبول الحجز؟ سيتم إلغاء رمز QR وإعادة الطلب إلى حالة الانتظار.',
    notes: [
      { icon: CodeIcon, color: 'var(--warning)', text: 'سيتم إلغاء رمز QR المُنشأ' },
      { icon: NoPhoneIcon, color: 'var(--error)', text: 'سيتم إلغاء تبادل أرقام الهاتف' },
      { icon: InfoIcon, color: 'var(--primary)', text: 'يمكنك قبول الطلب مرة أخرى لاحقاً' },
    ],
    no: 'إبقاء',
    yes: 'تراجع',
  })

export const askToCancelBooking = (isOwner: boolean) =>
  ask({
    icon: WarningIcon,
    color: 'var(--error)',
    title: '⚠️ إلغاء الحجز',
    question: 'هل أنت متأكد من إلغاء هذا الحجز؟',
    notes: [
      {
        icon: BlockIcon,
        color: 'var(--error)',
        text: isOwner ? 'سيتم إشعار العميل بإلغاء الحجز' : 'سيتم إشعار المستأجر بإلغاء الحجز',
      },
      { icon: TrustIcon, color: 'var(--warning)', text: 'قد يؤثر على نقاط الثقة' },
    ],
    no: 'إبقاء الحجز',
    yes: 'إلغاء الحجز',
  })

async function ask(question: Question): Promise<boolean> {
  return (await openDialog<boolean>((close) => <BookingQuestion {...question} answer={close} />)) ?? false
}

function BookingQuestion(props: Question & { answer: (isSure: boolean) => void }) {
  const { icon: Icon, color, title, question, notes, no, yes, answer } = props
  return (
    <DialogCard>
      <div className={styles.question} dir="rtl" style={{ '--accent': color }}>
        <Icon width={48} height={48} className={styles.icon} />
        <h2 className={`${styles.title} ${look.inked}`}>{title}</h2>
        <p className={styles.text}>{question}</p>
        <ul className={styles.notes}>
          {notes.map(({ icon: NoteIcon, color: tint, text }) => (
            <li key={text} style={{ '--accent': tint }}>
              <NoteIcon width={14} height={14} />
              <span className={look.inked}>{text}</span>
            </li>
          ))}
        </ul>
        <div className={styles.buttons}>
          <BookingDialogButton label={no} color="var(--text-muted)" onTap={() => answer(false)} />
          <BookingDialogButton label={yes} color={color} onTap={() => answer(true)} />
        </div>
      </div>
    </DialogCard>
  )
}
