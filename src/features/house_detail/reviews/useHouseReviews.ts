import { useAtomValue, useStore } from 'jotai'
import { useEffect } from 'react'
import { useReturningNetwork } from '../../../app/useReturningNetwork.ts'
import { houseReviewsCell, reviewControllerCell } from '../../../core/reviews/ReviewController.ts'

/** The reviews of a house, read anew when what shows them opens; and how to read them once more. */
export function useHouseReviews(houseId: string) {
  const store = useStore()
  const { reviews, isFailed } = useAtomValue(houseReviewsCell(houseId))
  const load = () => store.get(reviewControllerCell).load(houseId)

  useEffect(() => {
    void store.get(reviewControllerCell).load(houseId)
  }, [store, houseId])

  // Where none are known, what stands in their place does it.
  useReturningNetwork(() => {
    if (reviews && isFailed) void load()
  })

  return { reviews, isFailed, load }
}
