import { AddressSection } from './AddressSection.tsx'
import form from './form.module.css'
import { MapPart } from './MapPart.tsx'
import type { StepProps } from './StepProps.ts'

/** The step for the address of a property for sale. */
export const SaleLocationStep = ({ draft, change }: StepProps) => (
  <div className={form.fields}>
    <AddressSection draft={draft} change={change} />
    <MapPart draft={draft} change={change} />
  </div>
)
