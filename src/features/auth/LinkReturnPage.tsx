import { useStore } from 'jotai'
import { useEffect, useRef } from 'react'
import icon from '../../../assets/images/icon.svg'
import { returnVisit } from '../../app/start/returnVisit.ts'
import { ProgressRing } from '../../app/widgets/ProgressRing.tsx'
import { clientCell } from '../../core/backend/session.ts'
import { followReturn } from './followReturn.ts'
import styles from './LinkReturnPage.module.css'

/** Where Google's page and the links in mails lead back to. Shown for as long as it takes to redeem what they bring. */
export function LinkReturnPage() {
  const store = useStore()
  const hasBegun = useRef(false)

  useEffect(() => {
    // A code is good for one time only.
    if (hasBegun.current) return
    hasBegun.current = true
    void store
      .get(clientCell)
      .auth.initialize()
      .then(({ error }) => followReturn(store, !error && returnVisit.isCodeTaken()))
  }, [store])

  return (
    <div className={styles.page}>
      <img src={icon} alt="" />
      <ProgressRing color="var(--primary)" />
    </div>
  )
}
