/** What the owner of a new house to rent can choose from, in the order in which it is offered. */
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

/** What the owner can choose from when editing the house later. A house keeps what only the other list offers. */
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
