import type { ReactNode, Ref } from 'react'
import type { Icon } from '../../app/Icon.ts'
import { ProgressRing } from '../../app/widgets/ProgressRing.tsx'
import styles from './Thread.module.css'

interface ThreadProps {
  children: ReactNode
  /** What scrolls: its place 0 is the lower end. */
  ref?: Ref<HTMLDivElement>
}

/** The messages of a conversation, oldest first. It stays at its end while texts come and the keyboard opens. */
export const Thread = ({ children, ref }: ThreadProps) => (
  <main ref={ref} className={styles.scroller}>
    <div className={styles.list}>{children}</div>
  </main>
)

/** In the place of messages that are on their way. */
export const ThreadLoading = ({ text }: { text?: string }) => (
  <main className={styles.notice}>
    <ProgressRing size={32} color="var(--accent)" />
    {text}
  </main>
)

interface ThreadNoticeProps {
  icon: Icon
  title: string
  children?: ReactNode
}

/** In the place of messages that there are not. */
export const ThreadNotice = ({ icon: NoticeIcon, title, children }: ThreadNoticeProps) => (
  <main className={styles.notice}>
    <span className={styles.circle}>
      <NoticeIcon width={32} height={32} />
    </span>
    <strong>{title}</strong>
    {children}
  </main>
)
