import { Activity, type ComponentType, useEffect, useEffectEvent, useRef, useState } from 'react'
import { attempt } from '../../core/attempt.ts'
import type { PageName, PageParameters } from '../../pages.ts'
import { fetchLaterFonts } from '../theme/fetchLaterFonts.ts'
import styles from './ExpectedPage.module.css'
import { useIsVisible } from './layerContext.ts'
import { fetchScreen } from './pageContent.ts'

interface ExpectedPageProps<Name extends PageName> {
  name: Name
  /** What it may be opened with, as soon as that is known. Without it the page is only fetched. */
  parameters?: PageParameters[Name] | undefined
}

/**
 * Prepares a page that the user is likely to open next, so that it then opens at once: fetches what it needs, and draws
 * it where nobody sees it. Its code, styles and letters are then known to the browser. No effect of the page runs, so
 * nothing is read or counted.
 */
export function ExpectedPage<Name extends PageName>({ name, parameters }: ExpectedPageProps<Name>) {
  const [Screen, setScreen] = useState<ComponentType<object>>()
  const isVisible = useIsVisible()
  useEffect(() => {
    const prepare = async () => {
      const [screen] = await Promise.all([fetchScreen(name), fetchLaterFonts()])
      setScreen(() => screen)
    }
    const timer = setTimeout(() => void attempt(`[ExpectedPage] ${name}: `, prepare), 1000)
    return () => clearTimeout(timer)
  }, [name])

  if (!isVisible || !Screen || !parameters) return null
  return <Rehearsal Screen={Screen} parameters={parameters} onEnd={() => setScreen(undefined)} />
}

/** So often it is drawn, at last also laid out and painted: the browser makes code fast that it has run a few times. */
const takes = 5

interface RehearsalProps {
  Screen: ComponentType<object>
  parameters: object
  onEnd: () => void
}

function Rehearsal({ Screen, parameters, onEnd }: RehearsalProps) {
  const stage = useRef<HTMLDivElement>(null)
  const end = useRef<ReturnType<typeof setTimeout>>(undefined)
  const [take, setTake] = useState(1)
  const goOn = useEffectEvent(() => {
    if (take < takes) return setTake(take + 1)
    const page = stage.current?.firstElementChild
    // React leaves it out of the layout, at each of its changes anew.
    if (page instanceof HTMLElement && page.style.display) page.style.removeProperty('display')
    end.current ??= setTimeout(onEnd, 500)
  })
  useEffect(() => {
    const drawing = new MutationObserver(() => goOn())
    if (stage.current) drawing.observe(stage.current, { childList: true, subtree: true, attributeFilter: ['style'] })
    return () => {
      drawing.disconnect()
      clearTimeout(end.current)
    }
  }, [])

  return (
    <div ref={stage} className={styles.stage} aria-hidden>
      <Activity mode="hidden">
        <Screen key={take} {...parameters} />
      </Activity>
    </div>
  )
}
