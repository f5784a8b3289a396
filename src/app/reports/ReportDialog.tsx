import { atom, useStore } from 'jotai'
import { atomFamily } from 'jotai-family'
import { useEffect, useRef, useState } from 'react'
import CloseIcon from '~icons/ic/round-close'
import PersonIcon from '~icons/ic/round-person-outline'
import ReportIcon from '~icons/ic/round-report'
import WarningIcon from '~icons/ic/round-warning-amber'
import { failureText } from '../../core/backend/failureText.ts'
import { ReportDelivery, type ReportText } from '../../core/reports/ReportDelivery.ts'
import type { ReportTarget } from '../../core/reports/SupabaseReportService.ts'
import { directionOfField } from '../../core/tools/direction.ts'
import { textLimits } from '../../core/tools/textLimits.ts'
import { showErrorSnackBar, showSuccessSnackBar } from '../messages/snackBars.ts'
import { openDialog } from '../navigation/openSheet.ts'
import { SendIcon } from '../SendIcon.tsx'
import { DangerOutlineButton } from '../widgets/buttons/DangerOutlineButton.tsx'
import { ProgressRing } from '../widgets/ProgressRing.tsx'
import { useIsMakingPicture } from '../widgets/pictures/pickPicture.ts'
import { UserText } from '../widgets/UserText.tsx'
import styles from './ReportDialog.module.css'
import { reportReasons } from './reportReasons.ts'
import { ScreenshotField } from './ScreenshotField.tsx'

const kindNames = { house: 'المنزل', renter: 'المالك', client: 'العميل' }

const emptyForm: ReportText = { reason: '', details: '', screenshot: undefined }
/**
 * A report that is not known to have arrived. The form shows its words again when it failed after the form was closed.
 */
const unsentCell = atomFamily((_target: string) => atom<{ delivery: ReportDelivery; words: ReportText } | null>(null))

/** Lets the user report another user or a house to the admins. */
export function openReportDialog(target: ReportTarget): void {
  const left = new AbortController()
  void openDialog((close) => <ReportDialog target={target} left={left.signal} close={close} />, {
    // A tap beside it must not throw away what was typed.
    closesOutside: false,
  }).then(() => left.abort())
}

interface ReportDialogProps {
  target: ReportTarget
  /** Aborted when the dialog closes. */
  left: AbortSignal
  close: () => void
}

function ReportDialog({ target, left, close }: ReportDialogProps) {
  const store = useStore()
  const card = useRef<HTMLDivElement>(null)
  const unsent = unsentCell(`${target.kind} ${target.id}`)
  const [{ delivery, words: firstWords }] = useState(
    () => store.get(unsent) ?? { delivery: new ReportDelivery(store, target), words: emptyForm },
  )
  useEffect(() => store.set(unsent, { delivery, words: emptyForm }), [store, unsent, delivery])
  const [words, setWords] = useState(firstWords)
  const { reason, details, screenshot } = words
  const [isSending, setIsSending] = useState(false)
  const [isUploading, setIsUploading] = useState(false)
  const isMakingPicture = useIsMakingPicture()

  async function submit(): Promise<void> {
    if (!reason && !details.trim()) {
      shake(card.current)
      showErrorSnackBar('يرجى اختيار سبب أو وصف المشكلة')
      return
    }
    setIsSending(true)
    try {
      if (await delivery.submit(words, { left, onUploading: setIsUploading })) {
        // An earlier one may have failed while this one was being written.
        store.set(unsent, (kept) => (kept?.words === emptyForm ? null : kept))
        close()
        showSuccessSnackBar('تم إرسال البلاغ إلى المسؤول.')
      }
    } catch (error) {
      if (left.aborted) store.set(unsent, { delivery, words })
      showErrorSnackBar(failureText(error))
    }
    setIsSending(false)
  }

  return (
    <div ref={card} className={styles.dialog}>
      <header className={styles.header}>
        <span className={styles.icon}>
          <ReportIcon width={24} height={24} />
        </span>
        <div className={styles.texts}>
          <h2 className={styles.title}>إبلاغ عن {kindNames[target.kind]}</h2>
          <p className={styles.target}>
            <PersonIcon width={14} height={14} />
            <UserText lines={2} text={target.name} />
          </p>
        </div>
        <button type="button" className={styles.close} aria-label="إغلاق" onClick={close}>
          <CloseIcon width={20} height={20} />
        </button>
      </header>

      {/* Nothing can be changed while the report is being sent. */}
      <div inert={isSending}>
        <h3 className={styles.question}>اختر السبب:</h3>
        <div className={styles.reasons}>
          {reportReasons[target.kind].map((text) => (
            <button
              key={text}
              type="button"
              className={styles.reason}
              data-text={text}
              aria-pressed={reason === text}
              onClick={() => setWords({ ...words, reason: text, details: withReason(words, text) })}
            >
              {text}
            </button>
          ))}
        </div>
        <textarea
          className={styles.details}
          rows={3}
          placeholder="صف المشكلة بالتفصيل..."
          aria-label="صف المشكلة بالتفصيل"
          maxLength={textLimits.text}
          value={details}
          dir={directionOfField(details)}
          onChange={(event) => setWords({ ...words, details: event.target.value })}
          // Wherever the first tap is, the user's own words begin below the reason.
          onClick={({ currentTarget: field }) => {
            if (details === `${reason}\n`) field.setSelectionRange(details.length, details.length)
          }}
        />

        <p className={styles.warning}>
          <WarningIcon width={18} height={18} />
          البلاغات الكاذبة قد تؤدي إلى تعليق الحساب
        </p>
        <ScreenshotField
          screenshot={screenshot}
          onChange={(picked) => setWords((now) => ({ ...now, screenshot: picked }))}
        />
      </div>
      {(isMakingPicture || isUploading) && (
        <p className={styles.uploading} role="status">
          <ProgressRing size={16} />
          {isMakingPicture ? 'جارِ تجهيز الصورة...' : 'جارِ رفع الصورة...'}
        </p>
      )}

      <div className={styles.buttons}>
        <button type="button" className={styles.cancel} onClick={close}>
          إلغاء
        </button>
        <DangerOutlineButton
          label="إرسال البلاغ"
          icon={SendIcon}
          isLoading={isSending || isMakingPicture}
          onTap={() => void submit()}
        />
      </div>
    </div>
  )
}

/** The description with a newly chosen reason in its first line. What the user has typed stays below it. */
function withReason({ reason: before, details }: ReportText, reason: string): string {
  const typed = before && details.startsWith(before) ? details.slice(before.length).trimStart() : details
  const text = `${reason}\n${typed}`
  return text.length > textLimits.text ? typed : text
}

function shake(card: HTMLElement | null): void {
  if (matchMedia('(prefers-reduced-motion: reduce)').matches) return
  card?.animate({ transform: [0, -8, 8, -6, 6, -3, 0].map((x) => `translateX(${x}px)`) }, 500)
}
