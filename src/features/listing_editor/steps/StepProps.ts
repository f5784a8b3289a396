import type { ListingDraft } from '../draft/ListingDraft.ts'

export type ChangeDraft = (fields: Partial<ListingDraft> | ((draft: ListingDraft) => Partial<ListingDraft>)) => void

/** A page of the form shows a part of the draft, and changes it. */
export interface StepProps {
  readonly draft: ListingDraft
  readonly change: ChangeDraft
}
