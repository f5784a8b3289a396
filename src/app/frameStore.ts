import { createStore } from 'jotai/vanilla'

/** What the frame shows whoever is signed in: the open pages and the messages. It outlives every session. */
export const frameStore = createStore()
