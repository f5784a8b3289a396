import { useId } from 'react'
import AccountIcon from '~icons/ic/round-badge'
import CalendarIcon from '~icons/ic/round-calendar-today'
import ChosenIcon from '~icons/ic/round-check-circle'
import PersonIcon from '~icons/ic/round-person'
import PhoneIcon from '~icons/ic/round-smartphone'
import type { Icon } from '../../../app/Icon.ts'
import look from '../../../app/theme/look.module.css'
import { addDays, dayText } from '../../../core/tools/days.ts'
import styles from './PaymentFields.module.css'
import type { PaymentForm } from './PaymentForm.ts'

interface PaymentFieldsProps {
  form: PaymentForm
  onChange: (changed: Partial<PaymentForm>) => void
}

/** Who has paid, and when or from which phone. */
export function PaymentFields({ form, onChange }: PaymentFieldsProps) {
  const isCcp = form.method === 'ccp'
  return (
    <div className={styles.fields}>
      <PaymentField
        label="الاسم الكامل *"
        icon={PersonIcon}
        hint={isCcp ? 'أدخل اسمك الكامل كما يظهر في حساب CCP' : 'أدخل اسمك الكامل'}
        value={form.payerName}
        autoComplete="name"
        onChange={(payerName) => onChange({ payerName })}
      />
      {isCcp ? (
        <PaymentDateField value={form.paymentDate} onChange={(paymentDate) => onChange({ paymentDate })} />
      ) : (
        <>
          <PaymentField
            label="رقم بريدي موب *"
            icon={PhoneIcon}
            hint="مثال: 007999123456"
            value={form.baridiMobNumber}
            isNumber
            onChange={(baridiMobNumber) => onChange({ baridiMobNumber })}
          />
          <PaymentField
            label="اسم الحساب *"
            icon={AccountIcon}
            hint="اسم حساب بريدي موب"
            value={form.baridiMobAccountName}
            onChange={(baridiMobAccountName) => onChange({ baridiMobAccountName })}
          />
        </>
      )}
    </div>
  )
}

interface PaymentFieldProps {
  label: string
  icon: Icon
  hint: string
  value: string
  isNumber?: boolean
  autoComplete?: string
  onChange: (value: string) => void
}

function PaymentField({ label, icon, hint, value, isNumber, autoComplete, onChange }: PaymentFieldProps) {
  const id = useId()
  return (
    <div className={styles.field}>
      <Label icon={icon} htmlFor={id} text={label} />
      <input
        id={id}
        placeholder={hint}
        value={value}
        inputMode={isNumber ? 'numeric' : 'text'}
        autoComplete={autoComplete ?? 'off'}
        onChange={({ target }) => onChange(target.value)}
      />
    </div>
  )
}

/** The browser's own calendar, behind a box that shows the day as it is sent. */
function PaymentDateField({ value, onChange }: { value: string; onChange: (value: string) => void }) {
  const id = useId()
  return (
    <div className={styles.field}>
      <Label icon={CalendarIcon} htmlFor={id} text="تاريخ الدفع *" />
      <div className={styles.date} data-chosen={value !== ''}>
        <CalendarIcon width={18} height={18} />
        <span>{value ? <bdi>{value}</bdi> : 'اختر تاريخ الدفع'}</span>
        {value && <ChosenIcon width={18} height={18} />}
        <input
          id={id}
          type="date"
          min="2024-01-01"
          max={dayText(addDays(new Date(), 1))}
          value={value}
          onClick={({ currentTarget }) => currentTarget.showPicker?.()}
          onChange={({ target }) => target.validity.valid && onChange(target.value)}
        />
      </div>
    </div>
  )
}

const Label = ({ icon: FieldIcon, htmlFor, text }: { icon: Icon; htmlFor: string; text: string }) => (
  <label className={styles.label} htmlFor={htmlFor}>
    <span className={look.iconBox}>
      <FieldIcon width={14} height={14} />
    </span>
    {text}
  </label>
)
