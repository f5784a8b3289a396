import { atom } from 'jotai/vanilla'
import type { ReactNode } from 'react'
import { presentSession, type Store } from '../../core/backend/session.ts'
import { deviceStore } from '../../core/device/deviceStore.ts'
import { BackSteps } from './BackSteps.ts'
import { backGesture } from './backGesture.ts'
import type { PageAddress } from './pageContent.ts'

/** A page, sheet or dialog. The last one lies on top. */
export interface Layer {
  readonly id: number
  readonly kind: 'page' | 'sheet' | 'dialog'
  readonly entrance: 'push' | 'fade' | 'none'
  /** A closed layer moves out of sight. A replaced one stays until the new page covers it. */
  readonly phase: 'open' | 'closed' | 'replaced'
  /** True if a tap beside a sheet or dialog closes it. */
  readonly closesOutside: boolean
  readonly content: ReactNode
  readonly address?: PageAddress
  /** The session in which it was opened: while a page moves out of sight, it must not show the next user's data. */
  readonly store: Store
  readonly backSteps: BackSteps
  readonly handOver: (result: unknown) => void
}

export type NewLayer = Pick<Layer, 'kind' | 'entrance' | 'address' | 'content' | 'handOver'> & {
  closesOutside?: boolean
}

export const layersCell = atom<readonly Layer[]>([])

let lastId = 0

export const layers = {
  /** All open layers, without those that are on their way out. */
  open: () => deviceStore.get(layersCell).filter((layer) => layer.phase === 'open'),
  top: () => layers.open().at(-1),
  topPage: () => layers.open().findLast((layer) => layer.kind === 'page'),

  add(layer: NewLayer): Layer {
    const added = create(layer)
    change((present) => [...present, added])
    return added
  },

  /** Replaces all layers. The old ones stay below until the new ones are visible. */
  replaceAll(newLayers: readonly NewLayer[]): void {
    const added = newLayers.map(create)
    const replaced = layers.open()
    change((present) => [...present.map((layer): Layer => ({ ...layer, phase: 'replaced' })), ...added])
    // Pages of a session that has ended must disappear at once. In a hidden tab the fade that removes them would not
    // begin.
    if (replaced.some(({ store }) => store !== presentSession.store())) layers.forgetGone()
    for (const layer of replaced) layer.handOver(undefined)
  },

  /** Closing twice does no harm. The last page can't be closed. */
  close(id: number, result?: unknown): void {
    const open = layers.open()
    const closed = open.find((layer) => layer.id === id)
    if (!closed || open.length === 1) return
    if (closed === open.at(-1)) {
      change((present) => present.map((layer) => (layer === closed ? { ...layer, phase: 'closed' } : layer)))
    } else layers.forget(id)
    closed.handOver(result)
  },

  /** Sets the parameters with which the page is opened after a reload. */
  keepParameters(id: number, parameters: object): void {
    change((present) =>
      present.map((layer) =>
        layer.id === id && layer.address ? { ...layer, address: { ...layer.address, parameters } } : layer,
      ),
    )
  },

  forget(id: number): void {
    change((present) => present.filter((layer) => layer.id !== id))
  },

  /** Removes all layers that are closed or replaced. */
  forgetGone(): void {
    const open = layers.open()
    if (open.length < deviceStore.get(layersCell).length) change(() => open)
  },
}

function create(layer: NewLayer): Layer {
  lastId += 1
  return {
    closesOutside: true,
    ...layer,
    id: lastId,
    phase: 'open',
    store: presentSession.store(),
    backSteps: new BackSteps(),
  }
}

function change(step: (present: readonly Layer[]) => readonly Layer[]): void {
  deviceStore.set(layersCell, step(deviceStore.get(layersCell)))
  backGesture.settle()
}
