/** "ليلة واحدة", "3 ليالي" */
export const nightsText = (nights: number): string => (nights === 1 ? 'ليلة واحدة' : `${nights} ليالي`)
