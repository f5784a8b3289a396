import { useAtomValue } from 'jotai'
import { useState } from 'react'
import CheckIcon from '~icons/ic/round-check'
import StarIcon from '~icons/ic/round-star'
import type { Store } from '../../core/backend/session.ts'
import type { AppUser } from '../../core/people/AppUser.ts'
import { authControllerCell } from '../../core/people/AuthController.ts'
import { userDisplayId } from '../../core/people/userDisplayId.ts'
import { freeModeActivatedAtCell } from '../../core/settings/ConfigController.ts'
import { openDialog } from '../navigation/openSheet.ts'
import { useComingIntoView } from '../useComingIntoView.ts'
import { ActionButton } from '../widgets/buttons/ActionButton.tsx'
import { DialogCard } from '../widgets/cards/DialogCard.tsx'
import { DialogButtons } from '../widgets/dialogs/DialogButtons.tsx'
import { DialogTitle } from '../widgets/dialogs/DialogTitle.tsx'
import { NumberField } from '../widgets/fields/NumberField.tsx'
import { activateCustomPlan } from './activatePlan.ts'
import styles from './CustomPlanDialog.module.css'
import { type CustomPlanForm, presentCustomPlan, usualCustomPlan } from './customPlan.ts'

/** Lets an admin make a plan for one user alone. */
export async function openCustomPlanDialog(store: Store, user: AppUser): Promise<void> {
  await openDialog((close) => <CustomPlanDialog store={store} user={user} close={close} />, { closesOutside: false })
}

const fields: readonly [field: keyof CustomPlanForm, label: string][] = [
  ['days', 'المدة (أيام):'],
  ['price', 'السعر (د.ج):'],
  ['houses', 'الحد الأقصى للبيوت:'],
  ['pictures', 'صور البيت (لكل بيت):'],
]

const included = ['علامة VIP على الخريطة', 'ظهور على الخريطة', 'بحث ذو أولوية (هدية مجانية)']

interface CustomPlanDialogProps {
  store: Store
  user: AppUser
  close: () => void
}

function CustomPlanDialog({ store, user: listed, close }: CustomPlanDialogProps) {
  const [user, setUser] = useState(listed)
  /** Another admin may have changed the plan since it was read. */
  async function readUser(): Promise<void> {
    const read = await store.get(authControllerCell).reloadUser(listed.id)
    if (read) setUser(read)
  }
  useComingIntoView(() => void readUser())
  const [typed, setTyped] = useState<Partial<CustomPlanForm>>({})
  const form = { ...presentCustomPlan(user, useAtomValue(freeModeActivatedAtCell)), ...typed }
  const [isStarting, setIsStarting] = useState(false)

  async function start(): Promise<void> {
    setIsStarting(true)
    if (await activateCustomPlan(store, user, form)) return close()
    setIsStarting(false)
    void readUser()
  }

  return (
    <DialogCard>
      <DialogTitle
        icon={StarIcon}
        color="var(--gold)"
        title="خطة مخصصة"
        subtitle={user.name}
        displayId={user.displayId === null ? undefined : userDisplayId(user)}
      />
      <p className={styles.note}>الخطط تتحكم فقط في: عدد البيوت، عدد الصور، علامة VIP</p>
      <div className={styles.fields} inert={isStarting}>
        {fields.map(([field, label]) => (
          <NumberField
            key={field}
            label={label}
            hint={usualCustomPlan[field]}
            value={form[field]}
            onChange={(value) => setTyped({ ...typed, [field]: value })}
          />
        ))}
      </div>
      <p className={styles.note}>ميزات الخطة المخصصة (جميعها مفعّلة):</p>
      <ul className={styles.included}>
        {included.map((text) => (
          <li key={text} className={styles.feature}>
            <CheckIcon width={14} height={14} />
            {text}
          </li>
        ))}
      </ul>
      <DialogButtons onCancel={close}>
        <ActionButton
          label="بدء مخصص"
          icon={StarIcon}
          color="var(--gold)"
          isLoading={isStarting}
          onTap={() => void start()}
        />
      </DialogButtons>
    </DialogCard>
  )
}
