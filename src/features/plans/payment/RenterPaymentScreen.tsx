import { useAtomValue, useStore } from 'jotai'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import BankIcon from '~icons/ic/round-account-balance-wallet'
import AccountIcon from '~icons/ic/round-badge'
import ConfirmIcon from '~icons/ic/round-check-circle'
import ReceiptIcon from '~icons/ic/round-receipt-long'
import ScreenshotIcon from '~icons/ic/round-screenshot'
import { showErrorSnackBar } from '../../../app/messages/snackBars.ts'
import { useClose } from '../../../app/navigation/layerContext.ts'
import type { PageParameters } from '../../../app/navigation/PageTable.ts'
import { useComingIntoView } from '../../../app/useComingIntoView.ts'
import { useLeaving } from '../../../app/useLeaving.ts'
import { PrimaryActionButton } from '../../../app/widgets/buttons/PrimaryActionButton.tsx'
import { useKeptForm } from '../../../app/widgets/fields/useKeptForm.ts'
import { PageFrame } from '../../../app/widgets/PageFrame.tsx'
import { mySubscriptionRequestsCell } from '../../../core/listings/mySubscriptionRequestsCell.ts'
import { knownPlansCell, planControllerCell, planStateCell } from '../../../core/plans/PlanController.ts'
import { adminSettingsStreamCell, configControllerCell, freeModeCell } from '../../../core/settings/ConfigController.ts'
import { AppError } from '../../../core/tools/AppError.ts'
import { planColorFromHex } from '../planLook.ts'
import { pendingRefusal } from '../refusalOfRequest.ts'
import { runningPlan } from '../runningPlan.ts'
import { AccountRows } from './AccountRows.tsx'
import { confirmTransfer } from './confirmTransfer.ts'
import { MethodCards } from './MethodCards.tsx'
import { ActivePlanCard, NoPlanNeededNotice, PendingRequestBanner, ReviewNotice } from './notices.tsx'
import { PaymentFields } from './PaymentFields.tsx'
import { checkPaymentForm, emptyPaymentForm } from './PaymentForm.ts'
import { PaymentSection } from './PaymentSection.tsx'
import { PlanSummaryCard } from './PlanSummaryCard.tsx'
import styles from './RenterPaymentScreen.module.css'
import { confirmReplacePlan } from './ReplacePlanDialog.tsx'
import { tellRequestSent } from './RequestSentDialog.tsx'
import { ScreenshotCard } from './ScreenshotCard.tsx'
import { sendingFailure, sendPayment } from './sendPayment.ts'
import { transferAccount, transferMethods } from './transferMethods.ts'

/** Where an owner pays for a plan: to whom the money goes, and what the owner tells of the transfer. */
export function RenterPaymentScreen({ plan: chosenPlan, id }: PageParameters['renterPayment']) {
  const store = useStore()
  const close = useClose()
  const config = useAtomValue(adminSettingsStreamCell)
  const isFree = useAtomValue(freeModeCell)
  const running = runningPlan(useAtomValue(planStateCell))
  const requests = useAtomValue(mySubscriptionRequestsCell).value ?? []
  // One with the page's own id is the request that is being sent.
  const pending = requests.find((request) => request.status === 'pending' && request.id !== id)
  const isPending = !running && pending !== undefined
  const onOffer = useAtomValue(knownPlansCell).value?.find(({ name }) => name === chosenPlan.name)
  // He may be in his bank's app while an admin changes the price: he pays what he has read.
  const plan = { ...(onOffer ?? chosenPlan), priceDa: chosenPlan.priceDa }
  const { form, latest, change, forget } = useKeptForm(`payment ${id}`, emptyPaymentForm)
  const { method } = form
  const [isSending, setIsSending] = useState(false)
  const isAsking = useRef(false)
  const isFinished = useRef(false)
  const hasLeft = useLeaving(forget)
  const color = planColorFromHex(plan.colorHex)
  const { screenshot } = transferMethods[method]
  const isScreenshotNeeded = screenshot.missing !== undefined

  // The money goes to the number that is shown.
  useComingIntoView(() => {
    void store.get(configControllerCell).reload()
    void store.get(planControllerCell).loadRenterPlansFromDB()
  })

  async function confirmPayment(): Promise<void> {
    if (isAsking.current) return
    isAsking.current = true
    try {
      if (isPending) throw new AppError(pendingRefusal)
      checkPaymentForm(form)
      if (running && !(await confirmReplacePlan(running))) return
      if (hasLeft() || !(await confirmTransfer(plan, method)) || hasLeft()) return
      setIsSending(true)
      const hasScreenshot = await sendPayment(store, {
        id,
        plan,
        form,
        // The owner may have picked another picture meanwhile.
        onUploaded: (screenshotUrl) => {
          if (latest().screenshot === form.screenshot) change({ screenshotUrl })
        },
      })
      await finish(hasScreenshot)
    } catch (error) {
      if (!hasLeft()) showErrorSnackBar(sendingFailure(error))
    } finally {
      isAsking.current = false
      setIsSending(false)
    }
  }

  /** Once: the answer of a try and the list of requests may both tell that it has arrived. */
  async function finish(hasScreenshot = true): Promise<void> {
    if (isFinished.current || hasLeft()) return
    isFinished.current = true
    forget()
    const isRead = tellRequestSent(plan)
    if (!hasScreenshot) showErrorSnackBar('فشل رفع لقطة الشاشة')
    await isRead
    close()
  }

  // A try whose answer was lost has arrived all the same.
  const hasArrived = requests.some((request) => request.id === id)
  const finishLate = useEffectEvent(() => void finish())
  useEffect(() => {
    if (hasArrived && !isSending) finishLate()
  }, [hasArrived, isSending])

  return (
    <PageFrame title="الدفع" showBack accentColor={color}>
      <div className={styles.page} style={{ '--accent': color }}>
        {running && <ActivePlanCard {...running} requestedPlan={pending?.plan} />}
        {isPending && <PendingRequestBanner />}
        <PlanSummaryCard plan={plan} color={color} />
        <PaymentSection title="طرق الدفع" icon={BankIcon}>
          <MethodCards config={config} chosen={method} onChoose={(chosen) => change({ method: chosen })} />
        </PaymentSection>
        <PaymentSection title="معلومات الحساب" icon={AccountIcon}>
          <AccountRows {...transferAccount(method, config)} priceDa={plan.priceDa} />
        </PaymentSection>
        <PaymentSection title="معلومات الدفع" icon={ReceiptIcon} color={transferMethods[method].color}>
          <PaymentFields form={form} onChange={change} />
        </PaymentSection>
        <PaymentSection
          title={isScreenshotNeeded ? 'تأكيد الدفع (مطلوب)' : 'تأكيد الدفع (اختياري)'}
          icon={ScreenshotIcon}
          color={isScreenshotNeeded ? 'var(--gold)' : color}
        >
          <p className={styles.hint}>{screenshot.hint}</p>
          <ScreenshotCard
            screenshot={form.screenshot}
            isNeeded={isScreenshotNeeded}
            onChange={(picture) => change({ screenshot: picture, screenshotUrl: undefined })}
          />
        </PaymentSection>
        {isFree && <NoPlanNeededNotice />}
        <PrimaryActionButton
          label="تأكيد الدفع"
          icon={ConfirmIcon}
          color={color}
          isLoading={isSending}
          onTap={() => void confirmPayment()}
        />
        <ReviewNotice />
      </div>
    </PageFrame>
  )
}
