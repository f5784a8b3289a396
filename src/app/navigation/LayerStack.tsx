import { Provider, useAtomValue } from 'jotai'
import { type MouseEvent, memo, type ReactNode, type RefObject, useDeferredValue, useEffect, useRef } from 'react'
import { deviceStore } from '../../core/device/deviceStore.ts'
import { followKeyboard } from './followKeyboard.ts'
import { goBackByKey } from './goBack.ts'
import { keepFocus, sendFocusToTop, useFocusWhileOpen } from './keepFocus.ts'
import styles from './LayerStack.module.css'
import { LayerContext, type LayerSurroundings } from './layerContext.ts'
import { type Layer, layers, layersCell } from './layers.ts'
import { slowPagesCell } from './openPages.ts'
import { SheetSlide } from './SheetSlide.tsx'

/** Everything that is open, one above the other. Only the top one answers to touches. */
export function LayerStack() {
  const all = useAtomValue(layersCell, { store: deviceStore })
  const isLoading = useAtomValue(slowPagesCell, { store: deviceStore }) > 0
  const open = all.filter((layer) => layer.phase === 'open')
  const topPage = open.findLast((layer) => layer.kind === 'page')
  const topPagePlace = topPage ? all.indexOf(topPage) : 0
  useEffect(() => {
    addEventListener('keydown', goBackByKey)
    return () => removeEventListener('keydown', goBackByKey)
  }, [])
  useEffect(followKeyboard, [])
  useEffect(keepFocus, [])

  return (
    <>
      {all.map((layer, place) => (
        <LayerView
          key={layer.id}
          layer={layer}
          isOnTop={layer === open.at(-1)}
          isCovered={layer.phase === 'open' && place < topPagePlace}
        />
      ))}
      {isLoading && <div className={styles.loading} />}
    </>
  )
}

/**
 * For this long a tap beside a new sheet or dialog doesn't close it: it is the second one of a double tap, or was meant
 * for a button that is still on its way up.
 */
const doubleTap = 300

interface LayerViewProps {
  layer: Layer
  isOnTop: boolean
  isCovered: boolean
}

const LayerView = memo(function LayerView({ layer, isOnTop, isCovered: willBeCovered }: LayerViewProps) {
  const { kind, entrance, phase, store, content } = layer
  // The upper page is drawn first. The page below may learn a moment later that it is covered.
  const isCovered = useDeferredValue(willBeCovered) && willBeCovered
  const surroundings: LayerSurroundings = {
    backSteps: layer.backSteps,
    close: (result) => layers.close(layer.id, result),
    keepParameters: (parameters) => layers.keepParameters(layer.id, parameters),
    isVisible: !isCovered,
  }
  const Slide = kind === 'sheet' ? SheetSlide : Still
  const shownAt = useRef(Number.POSITIVE_INFINITY)
  useEffect(() => {
    requestAnimationFrame((time) => {
      shownAt.current = time
    })
  }, [])
  const leave = ({ timeStamp }: MouseEvent) => {
    if (layer.closesOutside && timeStamp - shownAt.current > doubleTap) layers.close(layer.id)
  }
  useEffect(() => layer.backSteps.complete(), [layer.backSteps])
  // A page below is covered at once. Hiding it from screen readers can wait until the new page is drawn.
  const isBelow = !useDeferredValue(isOnTop) && !isOnTop
  const frame = useRef<HTMLDivElement>(null)
  const scrim = useRef<HTMLDivElement>(null)
  useForgetting(frame, layer)
  useFocusWhileOpen(frame, kind, phase === 'open')

  return (
    <div
      ref={frame}
      tabIndex={kind === 'page' ? -1 : undefined}
      role={kind === 'page' ? 'group' : undefined}
      className={`${styles.layer} ${styles[kind]}`}
      data-entrance={entrance}
      data-phase={phase}
      data-covered={isCovered}
      inert={phase === 'closed'}
      // Not inert: whenever a sheet opens or closes, the browser would compute all styles in here again.
      aria-hidden={isBelow}
      onFocus={isBelow ? sendFocusToTop : undefined}
    >
      <LayerContext value={surroundings}>
        <Provider store={store}>
          {kind === 'page' ? (
            content
          ) : (
            <>
              {/* biome-ignore lint/a11y/noStaticElementInteractions: the keyboard closes it with Escape */}
              {/* biome-ignore lint/a11y/useKeyWithClickEvents: the same */}
              <div ref={scrim} className={styles.scrim} onClick={leave} />
              <Slide scrim={scrim} closes={layer.closesOutside} close={surroundings.close} onTapBeside={leave}>
                <div className={styles.panel} role="dialog" aria-modal="true" tabIndex={-1} dir="rtl">
                  {content}
                </div>
              </Slide>
            </>
          )}
        </Provider>
      </LayerContext>
    </div>
  )
})

/** Unlike a sheet, a dialog doesn't move with the finger. */
const Still = ({ children }: { children: ReactNode }) => children

/** Removes a closed layer once it has moved out of sight, and replaced ones once the new page has appeared above them. */
function useForgetting(frame: RefObject<HTMLElement | null>, { id, entrance, phase }: Layer): void {
  useEffect(() => {
    const forget = {
      open: entrance === 'fade' ? layers.forgetGone : undefined,
      closed: () => layers.forget(id),
      replaced: undefined,
    }[phase]
    if (!forget) return
    let isOutdated = false
    // The event "animationend" is sometimes missing where the user wants no motion.
    const moves = frame.current?.getAnimations() ?? []
    void Promise.allSettled(moves.map(({ finished }) => finished)).then(() => isOutdated || forget())
    return () => {
      isOutdated = true
    }
  }, [frame, id, entrance, phase])
}
