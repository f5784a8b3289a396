/** How many characters a text may have. The backend's tables refuse more, and fields stop there. */
export const textLimits = {
  /** Texts of one line: a name, a title, a telephone number. */
  line: 200,
  /** Texts of several lines: a description, a wish, a reason. The address of a picture fits too. */
  text: 2_000,
  /** Texts that the app composes of others, such as a notice that names a house: room for the longest of them. */
  message: 5_000,
} as const
