import { useState } from 'react'
import EditIcon from '~icons/ic/round-edit'
import SaveIcon from '~icons/ic/round-save'
import { showErrorSnackBar, showSuccessSnackBar } from '../../../app/messages/snackBars.ts'
import { openDialog } from '../../../app/navigation/openSheet.ts'
import { ActionButton } from '../../../app/widgets/buttons/ActionButton.tsx'
import { DialogCard } from '../../../app/widgets/cards/DialogCard.tsx'
import { DialogButtons } from '../../../app/widgets/dialogs/DialogButtons.tsx'
import { DialogTitle } from '../../../app/widgets/dialogs/DialogTitle.tsx'
import { amountField } from '../../../app/widgets/fields/digitField.ts'
import { dropUnsaved, saveTyped, unsavedText } from '../../../app/widgets/fields/unsavedText.ts'
import { failureText } from '../../../core/backend/failureText.ts'
import type { Store } from '../../../core/backend/session.ts'
import type { Plan } from '../../../core/plans/Plan.ts'
import { planControllerCell } from '../../../core/plans/PlanController.ts'
import { type NumberField, readField } from './planFields.ts'

/** Lets an admin change one number of a plan. */
export async function openFieldDialog(store: Store, plan: Plan, field: NumberField): Promise<void> {
  const title = `${plan.name} - ${field.name}`
  const present = String(plan[field.key])
  const firstText = unsavedText(store, title) ?? present
  const typed = await openDialog<string>(
    (close) => <FieldDialog title={title} present={present} firstText={firstText} answer={close} />,
    { closesOutside: false },
  )
  if (typed === undefined) return dropUnsaved(store, title)
  const value = readField(typed, field, plan)
  try {
    await saveTyped(store, title, typed, () =>
      store.get(planControllerCell).changePlan(plan.name, { [field.key]: value }),
    )
    showSuccessSnackBar(`${title} تم التحديث إلى ${value}`)
  } catch (error) {
    showErrorSnackBar(`فشل تحديث الخطة: ${failureText(error)}`)
  }
}

interface FieldDialogProps {
  title: string
  present: string
  firstText: string
  answer: (typed?: string) => void
}

function FieldDialog({ title, present, firstText, answer }: FieldDialogProps) {
  const [typed, setTyped] = useState(firstText)
  return (
    <DialogCard>
      <form
        onSubmit={(event) => {
          event.preventDefault()
          answer(typed)
        }}
      >
        <DialogTitle icon={EditIcon} color="var(--gold)" title={`تعديل: ${title}`} />
        <input
          aria-label={title}
          inputMode="numeric"
          autoComplete="off"
          placeholder={present}
          value={typed}
          // biome-ignore lint/a11y/noAutofocus: the dialog is there to type a number
          autoFocus
          onFocus={({ target }) => target.select()}
          {...amountField(setTyped)}
        />
        <DialogButtons onCancel={() => answer()}>
          <ActionButton label="حفظ" icon={SaveIcon} color="var(--gold)" sends />
        </DialogButtons>
      </form>
    </DialogCard>
  )
}
