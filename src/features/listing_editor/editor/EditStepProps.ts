import type { House } from '../../../core/houses/House.ts'
import type { EditForm } from '../record/EditForm.ts'

export type ChangeForm = (fields: Partial<EditForm> | ((form: EditForm) => Partial<EditForm>)) => void

/** A page of the editor shows a part of the form, and changes it. */
export interface EditStepProps {
  /** The listing as it was when the form was filled. */
  readonly house: House
  readonly draft: EditForm
  readonly change: ChangeForm
}
