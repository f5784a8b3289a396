/** So many guests pay no more than the night where the owner names no other number. */
export const usualGuests = 5
