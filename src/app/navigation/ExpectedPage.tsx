import { Activity, type ComponentType, useEffect, useEffectEvent, useRef, useState } from 'react'
import { attempt } from '../../core/tools/attempt.ts'
import styles from './ExpectedPage.module.css'
import { fetchInTurn } from './fetchInTurn.ts'
import { fetchLaterFonts } from './fetchLaterFonts.ts'
import { useIsVisible } from './layerContext.ts'
import type { PageName, PageParameters } from './PageTable.ts'
import { fetchScreen } from './pageContent.ts'

interface ExpectedPageProps<Name extends PageName> {
  name: Name
  /** The parameters with which it may be opened, as soon as they are known. Without them the page is only loaded. */
  parameters?: PageParameters[Name] | undefined
}

/**
 * Prepares a page that the user is likely to open next, so that it then opens at once: loads its files, and draws it
 * once out of sight. The browser then has its code, styles and fonts ready. The page's effects don't run, so nothing is
 * read or counted.
 */
export function ExpectedPage<Name extends PageName>({ name, parameters }: ExpectedPageProps<Name>) {
  const [Screen, setScreen] = useState<ComponentType<object>>()
  const isVisible = useIsVisible()
  useEffect(() => {
    let isGone = false
    const prepare = async () => {
      const screen = await fetchInTurn(async () => (isGone ? undefined : fetchScreen(name)))
      if (!screen) return
      await fetchLaterFonts()
      setScreen(() => screen)
    }
    const timer = setTimeout(() => void attempt(`[ExpectedPage] ${name}: `, prepare), 1000)
    return () => {
      isGone = true
      clearTimeout(timer)
    }
  }, [name])

  if (!isVisible || !Screen || !parameters) return null
  return <Rehearsal Screen={Screen} parameters={parameters} onEnd={() => setScreen(undefined)} />
}

interface RehearsalProps {
  Screen: ComponentType<object>
  parameters: object
  onEnd: () => void
}

function Rehearsal({ Screen, parameters, onEnd }: RehearsalProps) {
  const stage = useRef<HTMLDivElement>(null)
  const finish = useEffectEvent(onEnd)
  useEffect(() => {
    let end: ReturnType<typeof setTimeout> | undefined
    const drawing = new MutationObserver(([change]) => {
      drawing.disconnect()
      const [page] = change?.addedNodes ?? []
      // React has hidden the page by this style, which would leave it out of the layout.
      if (page instanceof HTMLElement) page.style.removeProperty('display')
      end = setTimeout(() => finish(), 100)
    })
    if (stage.current) drawing.observe(stage.current, { childList: true })
    return () => {
      drawing.disconnect()
      clearTimeout(end)
    }
  }, [])

  return (
    <div ref={stage} className={styles.stage} aria-hidden>
      <Activity mode="hidden">
        <Screen {...parameters} />
      </Activity>
    </div>
  )
}
