import { atom } from 'jotai/vanilla'
import { clockCell } from '../tools/clockCell.ts'
import { startOfDay } from '../tools/days.ts'

const dayCell = clockCell(() => startOfDay(new Date()).getTime())

/** The midnight with which today began, new after the next one. It keeps up while it is watched. */
export const todayCell = atom((get) => new Date(get(dayCell)))
