/** How many characters the backend takes at most, generously: its tables refuse more, and fields stop there. */
export const textLimits = {
  /** What stands on one line: a name, a title, a telephone number. */
  line: 200,
  /** What is written over several lines: a description, a wish, a reason. A picture's address fits too. */
  text: 2_000,
  /** What the app composes of such texts, as a notice that names a house: room for the longest of them. */
  message: 5_000,
} as const
