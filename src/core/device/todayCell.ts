import { atom } from 'jotai/vanilla'
import { startOfDay } from '../tools/days.ts'
import { clockCell } from './clockCell.ts'

const dayCell = clockCell(() => startOfDay(new Date()).getTime())

/** The midnight with which today began, new after the next one. It keeps up while it is watched. */
export const todayCell = atom((get) => new Date(get(dayCell)))
