import { atom } from 'jotai/vanilla'

/** A screen asks the shell for another tab by writing its index here. */
export const requestedTabCell = atom<number | null>(null)

/** The admin has asked to leave the admin mode. */
export const leaveAdminCell = atom(false)

/** The wizard for a new listing holds something that leaving it would lose. */
export const addHasDataCell = atom(false)

/** The wizard was opened by a client: leaving it leads back to his houses. */
export const addOpenedFromClientCell = atom(false)
