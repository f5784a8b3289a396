import { createStore } from 'jotai/vanilla'

/** State of this phone that outlives a session: open pages, messages to the user, downloads. */
export const deviceStore = createStore()
