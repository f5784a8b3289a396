/** The amenities on offer for a new house to rent, in the order in which they are shown. */
export const newHouseAmenities = [
  'تكييف',
  'تدفئة',
  'مراوح',
  'أواني مطبخ',
  'موقد',
  'ماء ساخن',
  'مسبح',
  'موقف سيارات',
  'جراج',
  'واي فاي',
  'شواء',
] as const

/** The amenities on offer when the house is edited later. A house keeps those that only the other list has. */
export const editedHouseAmenities = [
  'تكييف',
  'واي فاي',
  'موقف سيارات',
  'إطلالة بحرية',
  'مسبح',
  'شواء',
  'حديقة',
  'مولد كهرباء',
  'مصعد',
  'أمن',
] as const
