import { useAtomValue } from 'jotai'
import { type ComponentType, useState } from 'react'
import { palettes } from '../app/theme/palettes.ts'
import { authControllerCell, themeNameCell } from '../core/people/AuthController.ts'
import styles from './WidgetGallery.module.css'

interface Family {
  readonly title: string
  readonly default: ComponentType
}

/** Each file of the folder is a family: it says its title, and draws its widgets in all their states. */
const families = Object.entries(import.meta.glob<Family>('./families/*.tsx', { eager: true }))

/** Every shared widget on one page, to look through before a screen uses it. */
export function WidgetGallery() {
  const theme = useAtomValue(themeNameCell)
  const auth = useAtomValue(authControllerCell)
  const [isLarge, setIsLarge] = useState(false)

  function toggleTextSize(): void {
    document.documentElement.style.fontSize = isLarge ? '' : '200%'
    setIsLarge(!isLarge)
  }

  return (
    <div className={styles.gallery}>
      <header className={styles.bar}>
        {palettes.map(({ name }) => (
          <button key={name} type="button" aria-pressed={name === theme} onClick={() => auth.setTheme(name)}>
            {name}
          </button>
        ))}
        <button type="button" aria-pressed={isLarge} onClick={toggleTextSize}>
          text × 2
        </button>
      </header>
      <nav className={styles.bar}>
        {families.map(([file, { title }]) => (
          <button key={file} type="button" onClick={() => document.getElementById(file)?.scrollIntoView()}>
            {title}
          </button>
        ))}
      </nav>
      <main className={styles.families}>
        {families.map(([file, { title, default: Content }]) => (
          <section key={file} id={file}>
            <h1 className={styles.title}>{title}</h1>
            <div className={styles.examples} dir="rtl">
              <Content />
            </div>
          </section>
        ))}
      </main>
    </div>
  )
}
