import { EditPhotos } from './EditPhotos.tsx'
import type { EditStepProps } from './EditStepProps.ts'
import { PlanCard } from './PlanCard.tsx'

export const PhotosAndPlanStep = (step: EditStepProps) => (
  <>
    <PlanCard {...step} />
    <EditPhotos {...step} />
  </>
)
