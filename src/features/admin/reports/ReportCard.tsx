import { useAtomValue } from 'jotai'
import ClientIcon from '~icons/ic/outline-person'
import DismissIcon from '~icons/ic/round-close'
import FlagIcon from '~icons/ic/round-flag'
import HouseIcon from '~icons/ic/round-home'
import ImageIcon from '~icons/ic/round-image'
import OwnerIcon from '~icons/ic/round-person'
import look from '../../../app/theme/look.module.css'
import { UserLines, UserText } from '../../../app/widgets/UserText.tsx'
import type { Store } from '../../../core/backend/session.ts'
import type { Report } from '../../../core/reports/Report.ts'
import { decidedReportsCell, decideReport } from './decideReport.ts'
import { answers, openReasonDialog } from './ReasonDialog.tsx'
import styles from './ReportCard.module.css'
import { isPictureAddress, openReportScreenshot } from './ReportScreenshotDialog.tsx'

const kinds: Readonly<Record<string, { icon: typeof HouseIcon; label: string }>> = {
  house: { icon: HouseIcon, label: 'منزل' },
  renter: { icon: OwnerIcon, label: 'مالك' },
}
const client = { icon: ClientIcon, label: 'عميل' }

const colors: Readonly<Record<string, string>> = { pending: 'var(--warning)', actioned: 'var(--primary)' }

/** Labels of the buttons; the dialogs behind them say more. */
const actions = [
  { action: 'warn', label: 'تحذير' },
  { action: 'freeze', label: 'تجميد' },
  { action: 'ban', label: 'حظر' },
] as const

/** A user's report, with the buttons for the admin's decision. */
export function ReportCard({ report, store }: { report: Report; store: Store }) {
  const isDecided = useAtomValue(decidedReportsCell).has(report.id)
  const { id, type, reason, details, reporterName, targetName, status, screenshotUrl } = report
  const { icon: KindIcon, label: kind } = kinds[type] ?? client

  return (
    <article className={styles.card} style={{ '--accent': colors[status] ?? 'var(--success)' }}>
      <header className={styles.head}>
        <bdi className={styles.id}>{id}</bdi>
        <span className={styles.kind}>
          <KindIcon width={14} height={14} />
          {kind}
        </span>
        <span className={styles.status}>{status.toUpperCase()}</span>
      </header>
      <p className={styles.line}>
        <ClientIcon width={16} height={16} />
        المُبلّغ: <UserText as="b" text={reporterName} />
      </p>
      <p className={styles.line}>
        <FlagIcon width={16} height={16} />
        المُبلَّغ عنه: <UserText as="b" className={styles.target} text={targetName} />
      </p>
      <p className={styles.reason}>
        <UserLines text={details.startsWith(reason) ? details : `${reason}\n${details}`.trim()} />
      </p>
      {screenshotUrl && isPictureAddress(screenshotUrl) && (
        <button type="button" className={styles.screenshot} onClick={() => openReportScreenshot(screenshotUrl)}>
          <ImageIcon width={18} height={18} />
          عرض لقطة الشاشة
        </button>
      )}
      {status === 'pending' && (
        <div className={styles.answers}>
          <button
            type="button"
            className={look.inked}
            style={{ '--accent': 'var(--text-secondary)' }}
            disabled={isDecided}
            onClick={() => void decideReport(store, report, 'dismiss')}
          >
            <DismissIcon width={18} height={18} />
            رفض
          </button>
          {actions.map(({ action, label }) => {
            const { icon: AnswerIcon, color } = answers[action]
            return (
              <button
                key={action}
                type="button"
                className={look.inked}
                style={{ '--accent': color }}
                disabled={isDecided}
                onClick={() => openReasonDialog({ store, report, action })}
              >
                <AnswerIcon width={18} height={18} />
                {label}
              </button>
            )
          })}
        </div>
      )}
    </article>
  )
}
