import { addDays } from '../tools/days.ts'

/** True if a night between the two days is taken. The last day itself may be the first of another stay. */
export function hasTakenNight(from: Date, to: Date, isTaken: (day: Date) => boolean): boolean {
  for (let day = from; day < to; day = addDays(day, 1)) if (isTaken(day)) return true
  return false
}
