import { useAtomValue, useStore } from 'jotai'
import { Fragment, useRef, useState } from 'react'
import NextIcon from '~icons/ic/round-arrow-back'
import DoneIcon from '~icons/ic/round-check'
import { leadsOver, type Selection } from '../../../app/houses/chooseDay.ts'
import { useHouseDays } from '../../../app/houses/useHouseDays.ts'
import { showErrorSnackBar } from '../../../app/messages/snackBars.ts'
import { useBackStep, useClose } from '../../../app/navigation/layerContext.ts'
import { useStepFocus } from '../../../app/useStepFocus.ts'
import { PrimaryActionButton } from '../../../app/widgets/buttons/PrimaryActionButton.tsx'
import { TintedActionTile } from '../../../app/widgets/buttons/TintedActionTile.tsx'
import { useKeptForm } from '../../../app/widgets/fields/useKeptForm.ts'
import { Booking } from '../../../core/bookings/Booking.ts'
import { stayPrice } from '../../../core/bookings/stayPrice.ts'
import { todayCell } from '../../../core/device/todayCell.ts'
import type { House } from '../../../core/houses/House.ts'
import { currencySymbolFor } from '../../../core/houses/prices.ts'
import { nightsBetween } from '../../../core/tools/days.ts'
import styles from './BookingFlow.module.css'
import { type BookingForm, emptyBookingForm } from './BookingForm.ts'
import { DateStep, overTakenDays } from './DateStep.tsx'
import { DetailsStep } from './DetailsStep.tsx'
import { type SentRequest, SentView } from './SentView.tsx'
import { StepBar } from './StepBar.tsx'
import { SummaryStep } from './SummaryStep.tsx'
import { isStillAhead, noDates, submitBooking } from './submitBooking.ts'

interface BookingFlowProps {
  house: House
  /** What was sent from here; it can be looked at, but not changed any more. */
  sent: SentRequest | undefined
  onSent: (sent: SentRequest) => void
}

const lastStep = 2

/** The steps of a booking, and the buttons that lead through them. */
export function BookingFlow({ house, sent, onSent }: BookingFlowProps) {
  const store = useStore()
  const close = useClose()
  const today = useAtomValue(todayCell)
  const days = useHouseDays(house.id)
  const kept = useKeptForm(`booking ${house.id}`, emptyBookingForm)
  const [step, setStep] = useState(sent ? lastStep : 0)
  const page = useRef<HTMLElement>(null)
  useStepFocus(page, step)
  const [isSending, setIsSending] = useState(false)
  const hasBegunSending = useRef(false)

  const form = sent?.form ?? kept.form
  const selection: Selection = sent || isStillAhead(form, today) ? form : {}
  const price = stayPrice(house, nightsOf(selection), form.guests)
  // Days that have passed since they were chosen have to be chosen anew.
  if (step > 0 && price.nights === 0) setStep(0)
  const currency = currencySymbolFor(house.country)
  const change = (fields: Partial<BookingForm>) => kept.change({ ...fields, id: '' })

  useBackStep(() => {
    if (step > 0 && !sent && !isSending) setStep(step - 1)
    return isSending || (step > 0 && !sent)
  })

  function nextStep(): void {
    const missing = step === 0 ? whatIsWrongWith(selection, days.isTaken) : whatIsMissing(form)
    if (missing) showErrorSnackBar(missing)
    else setStep(step + 1)
  }

  async function confirm(): Promise<void> {
    if (hasBegunSending.current) return
    hasBegunSending.current = true
    setIsSending(true)
    const { totalPrice } = price
    const booking = await submitBooking(store, { house, form, totalPrice, keepId: (id) => kept.change({ id }) })
    hasBegunSending.current = false
    setIsSending(false)
    if (!booking) return
    onSent({ booking, house, form })
    kept.forget()
  }

  return (
    <>
      <StepBar current={step} onStep={setStep} />
      <Fragment key={step}>
        {/* biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it, and not every step has a field */}
        <main ref={page} className={styles.scroll} tabIndex={0}>
          <div className={styles.step} inert={step < lastStep && (isSending || !!sent)}>
            {step === 0 && (
              <DateStep
                selection={selection}
                days={days}
                price={price}
                currency={currency}
                onChoose={({ checkIn, checkOut }) => change({ checkIn, checkOut })}
              />
            )}
            {step === 1 && <DetailsStep form={form} onChange={change} price={price} currency={currency} />}
            {step === lastStep &&
              (sent ? (
                <SentView {...sent} />
              ) : (
                <SummaryStep form={form} houseTitle={house.title} price={price} currency={currency} />
              ))}
          </div>
        </main>
        <footer className={styles.bar}>
          {sent ? (
            <TintedActionTile label="تم" icon={DoneIcon} color="var(--success)" onTap={() => close()} />
          ) : (
            <>
              {step > 0 && (
                <button type="button" className={styles.back} onClick={() => setStep(step - 1)}>
                  رجوع
                </button>
              )}
              {step < lastStep ? (
                <PrimaryActionButton
                  label="التالي"
                  icon={NextIcon}
                  onTap={step > 0 || price.nights > 0 ? nextStep : undefined}
                />
              ) : (
                <PrimaryActionButton
                  label="تأكيد الحجز"
                  icon={DoneIcon}
                  color="var(--success)"
                  isLoading={isSending}
                  onTap={() => void confirm()}
                />
              )}
            </>
          )}
        </footer>
      </Fragment>
    </>
  )
}

const nightsOf = ({ checkIn, checkOut }: Selection) =>
  checkIn && checkOut ? Math.max(nightsBetween(checkIn, checkOut), 1) : 0

/** Somebody else may have been faster since the days were chosen. */
function whatIsWrongWith({ checkIn, checkOut }: Selection, isTaken: (day: Date) => boolean): string | undefined {
  if (!checkIn || !checkOut) return noDates
  return leadsOver(checkIn, Booking.endOf({ checkIn, checkOut }), isTaken) ? overTakenDays : undefined
}

function whatIsMissing({ name, phone, guestType }: BookingForm): string | undefined {
  if (!name.trim()) return 'يرجى إدخال الاسم الكامل'
  if (!phone.trim()) return 'يرجى إدخال رقم الهاتف'
  return guestType ? undefined : 'يرجى اختيار نوع العملاء'
}
