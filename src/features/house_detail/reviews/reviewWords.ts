/** The texts of the reviews. Those of rentals differ from those of properties for sale. */
const words = {
  house: {
    rating: 'تقييم المنزل',
    rateHouse: 'قيّم المنزل',
    rateOwner: 'قيّم المالك',
    commentHint: 'شارك تجربتك مع هذا المنزل...',
    beFirst: 'كن أول من يقيّم هذا المنزل!',
    missingRating: 'يرجى تقييم المنزل أولاً',
  },
  property: {
    rating: 'تقييم العقار',
    rateHouse: 'قيّم العقار',
    rateOwner: 'قيّم البائع',
    commentHint: 'شارك تجربتك مع هذا العقار...',
    beFirst: 'كن أول من يقيّم هذا العقار!',
    missingRating: 'يرجى تقييم العقار أولاً',
  },
}

export type ReviewWords = (typeof words)['house']

export const reviewWords = (listingType: string): ReviewWords => (listingType === 'rent' ? words.house : words.property)
