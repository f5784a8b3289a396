import { useStore } from 'jotai'
import { useEffect, useState } from 'react'
import icon from '../../../assets/images/icon.svg'
import look from '../theme/look.module.css'
import { leaveSession } from './leaveSession.ts'
import styles from './SplashScreen.module.css'
import { readyText, startApp, waitingText } from './startApp.ts'

/** The first screen. While it plays, the app finds out whether it may start, and with which page. */
export function SplashScreen() {
  const store = useStore()
  const [status, setStatus] = useState('جاري التحميل...')

  useEffect(() => {
    const gone = new AbortController()
    void startApp(store, setStatus, gone.signal)
    return () => gone.abort()
  }, [store])

  return (
    <div className={styles.splash}>
      <div className={styles.glow} />
      <div className={styles.logo}>
        <div className={styles.logoGlow} />
        <img src={icon} alt="" />
      </div>
      <div className={styles.wordmark}>TAVELO</div>
      <p className={styles.tagline} dir="rtl">
        اعثر على إقامتك المثالية
      </p>
      <div className={styles.progress}>
        <div className={styles.track}>
          <div className={styles.bar} data-loading={status !== readyText} />
        </div>
        <p key={status} className={styles.status} dir="rtl">
          {status}
        </p>
      </div>
      {status === waitingText && (
        <button type="button" className={`${look.textButton} ${styles.leave}`} onClick={() => void leaveSession()}>
          تسجيل الخروج
        </button>
      )}
    </div>
  )
}
