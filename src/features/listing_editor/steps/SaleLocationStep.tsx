import { AddressSection } from './AddressSection.tsx'
import form from './form.module.css'
import { MapPart } from './MapPart.tsx'
import type { StepProps } from './StepProps.ts'

/** Where a property for sale lies. */
export const SaleLocationStep = ({ draft, change }: StepProps) => (
  <div className={form.fields}>
    <AddressSection draft={draft} change={change} />
    <MapPart draft={draft} change={change} />
  </div>
)
