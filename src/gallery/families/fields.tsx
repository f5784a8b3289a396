import { useState } from 'react'
import EmailIcon from '~icons/ic/outline-email'
import LockIcon from '~icons/ic/outline-lock'
import { BookingFormTextField } from '../../app/widgets/fields/BookingFormTextField.tsx'
import { CommentField } from '../../app/widgets/fields/CommentField.tsx'
import { IconTextField } from '../../app/widgets/fields/IconTextField.tsx'
import { LabeledTextField } from '../../app/widgets/fields/LabeledTextField.tsx'
import { PasswordField } from '../../app/widgets/fields/PasswordField.tsx'
import { Example } from '../Example.tsx'

export const title = 'Fields'

export default function Fields() {
  const [name, setName] = useState('فيلا نسيم البحر المطلة على خليج بجاية الكبير وغابات جبل قوراية')
  const [rooms, setRooms] = useState('')
  const [phone, setPhone] = useState('0550 12 34 56')
  const [rules, setRules] = useState('')

  return (
    <>
      <Example name="IconTextField: empty, filled">
        <IconTextField label="البريد الإلكتروني" icon={EmailIcon} />
        <IconTextField
          label="البريد الإلكتروني"
          icon={EmailIcon}
          dir="ltr"
          defaultValue="abderrahmane.benabdelkader.elhachemi@entreprise-jijel.dz"
        />
      </Example>
      <Example name="PasswordField">
        <PasswordField label="كلمة المرور" icon={LockIcon} accentColor="var(--gold)" defaultValue="secret-123" />
      </Example>
      <Example name="LabeledTextField: text, number, phone, lines">
        <LabeledTextField label="اسم العقار" hint="مثال: فيلا نسيم البحر" value={name} onChange={setName} />
        <LabeledTextField label="الغرف" hint="3" value={rooms} onChange={setRooms} keyboard="number" />
        <LabeledTextField
          label="رقم الهاتف (اختياري)"
          hint="05XX XXX XXX"
          value={phone}
          onChange={setPhone}
          keyboard="phone"
        />
        <LabeledTextField label="القواعد" hint="مثال: ممنوع التدخين" value={rules} onChange={setRules} lines={3} />
      </Example>
      <Example name="BookingFormTextField, CommentField">
        <BookingFormTextField label="الاسم الكامل" hint="اسمك الكامل" value={name} onChange={setName} />
        <CommentField hint="شارك تجربتك مع هذا المنزل..." value={rules} onChange={setRules} />
      </Example>
    </>
  )
}
