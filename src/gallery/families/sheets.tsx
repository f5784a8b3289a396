/*
 * Opens bottom sheets of different lengths from three buttons and shows a pull-to-refresh list in
 * a box of fixed height. Both parts draw on the same thirty generated lines. Pulling the list runs
 * a timed wait and then raises a counter shown at its top.
 */
import { useState } from 'react'
import { openSheet } from '../../app/navigation/openSheet.ts'
import look from '../../app/theme/look.module.css'
import { BottomSheet } from '../../app/widgets/BottomSheet.tsx'
import { PullToRefresh } from '../../app/widgets/PullToRefresh.tsx'
import { Example } from '../Example.tsx'

export const title = 'Sheets and pull to refresh'

/**
 * The mapper runs for the indexes 0 to 29, so the numbers go from 1 to 30. They make each line
 * distinct, which lets the line itself be its React key.
 */
const lines = Array.from({ length: 30 }, (_, index) => `فيلا مفروشة مطلة على كورنيش جيجل، رقم ${index + 1}`)

export default function Sheets() {
  const [refreshes, setRefreshes] = useState(0)

  async function refresh(): Promise<void> {
    // Keeps the returned promise pending for 1.2 seconds, so that the refreshing state lasts long
    // enough to be seen.
    await new Promise((resolve) => setTimeout(resolve, 1200))
    // The updater counts from the latest state and not from the value captured before the wait, so
    // refreshes that overlap are each counted.
    setRefreshes((count) => count + 1)
  }

  return (
    <>
      <Example name="openSheet with a BottomSheet">
        <button
          type="button"
          className={look.filledButton}
          onClick={() => void openSheet(() => <BottomSheet>{lines.slice(0, 3).join('، ')}</BottomSheet>)}
        >
          لوحة قصيرة
        </button>
        <button
          type="button"
          className={look.outlinedButton}
          onClick={() =>
            void openSheet(() => (
              <BottomSheet highest={95}>
                <p>{lines.join('، ')}</p>
                <input placeholder="اكتب هنا" />
                <p>{lines.join('، ')}</p>
              </BottomSheet>
            ))
          }
        >
          لوحة طويلة
        </button>
        <button
          type="button"
          className={look.outlinedButton}
          onClick={() =>
            void openSheet(() => (
              <BottomSheet highest={95} stops={[85, 50]} header={<h2 className={look.dialogTitle}>الخطط</h2>}>
                {lines.map((line) => (
                  <p key={line}>{line}</p>
                ))}
              </BottomSheet>
            ))
          }
        >
          لوحة بثلاثة ارتفاعات
        </button>
      </Example>
      <Example name="PullToRefresh">
        <div style={{ height: 260 }}>
          <PullToRefresh onRefresh={refresh}>
            <p>عدد مرات التحديث: {refreshes}</p>
            {lines.map((line) => (
              <p key={line}>{line}</p>
            ))}
          </PullToRefresh>
        </div>
      </Example>
    </>
  )
}
