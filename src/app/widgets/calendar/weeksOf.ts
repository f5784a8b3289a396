/** The days of a month by weeks, each from Sunday to Saturday. Days of other months are `null`. */
export function weeksOf(month: Date): (Date | null)[][] {
  const [year, index] = [month.getFullYear(), month.getMonth()]
  const blanks = new Date(year, index, 1).getDay()
  const days = new Date(year, index + 1, 0).getDate()
  return Array.from({ length: Math.ceil((blanks + days) / 7) }, (_, row) =>
    Array.from({ length: 7 }, (_, column) => {
      const day = row * 7 + column - blanks + 1
      return day >= 1 && day <= days ? new Date(year, index, day) : null
    }),
  )
}
