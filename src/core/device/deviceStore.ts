import { createStore } from 'jotai/vanilla'

/** What belongs to this phone, whoever is signed in: open pages, messages to the user, downloads. */
export const deviceStore = createStore()
