/** How many guests the nightly price covers, unless the owner sets a number. */
export const guestsInPrice = 5
