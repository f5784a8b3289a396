import { atom } from 'jotai/vanilla'
import { clockCell } from '../tools/clockCell.ts'
import { startOfDay } from '../tools/days.ts'

const dayCell = clockCell(() => startOfDay(new Date()).getTime())

/** The midnight at which today began. It changes at the next one while it is watched. */
export const todayCell = atom((get) => new Date(get(dayCell)))
