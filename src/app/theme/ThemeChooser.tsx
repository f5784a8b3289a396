import { useAtomValue } from 'jotai'
import BoltIcon from '~icons/ic/round-bolt'
import DarkIcon from '~icons/ic/round-dark-mode'
import LightIcon from '~icons/ic/round-light-mode'
import { authControllerCell, themeNameCell } from '../../core/people/AuthController.ts'
import { ColourSwatchDot } from './ColourSwatchDot.tsx'
import { type AppPalette, palettes, type ThemeName } from './palettes.ts'
import styles from './ThemeChooser.module.css'

/** The label, the icon and the colour of each theme's button. */
const buttons: Record<ThemeName, { shortLabel: string; icon: typeof LightIcon; color: string }> = {
  light: { shortLabel: 'فاتح', icon: LightIcon, color: '#FFD54F' },
  dark: { shortLabel: 'ليلي', icon: DarkIcon, color: '#7C4DFF' },
  cyberpunk: { shortLabel: 'سايبر', icon: BoltIcon, color: '#00E5FF' },
}

const themes = palettes.map((palette) => ({ palette, ...buttons[palette.name] }))
const themesForAdmins = themes.toReversed()

interface ThemeChooserProps {
  isLarge?: boolean
  /** Shows the full names, with the darkest theme first. */
  isForAdmins?: boolean
}

/** All themes side by side. A tap applies one to the whole app. Large ones fill the page's width. */
export function ThemeChooser({ isLarge = false, isForAdmins = false }: ThemeChooserProps) {
  const chosen = useAtomValue(themeNameCell)
  const auth = useAtomValue(authControllerCell)
  return (
    <fieldset className={styles.chooser} data-large={isLarge} aria-label="المظهر" dir="rtl">
      {(isForAdmins ? themesForAdmins : themes).map(({ palette, shortLabel, icon: Icon, color }) => (
        <button
          key={palette.name}
          type="button"
          className={styles.theme}
          aria-pressed={palette.name === chosen}
          style={{ '--accent': color }}
          onClick={() => auth.setTheme(palette.name)}
        >
          <Icon width={14} height={14} />
          {isForAdmins ? palette.label : shortLabel}
          {isLarge && <Swatches palette={palette} />}
        </button>
      ))}
    </fieldset>
  )
}

const Swatches = ({ palette }: { palette: AppPalette }) => (
  <span className={styles.swatches}>
    <ColourSwatchDot color={palette.background} />
    <ColourSwatchDot color={palette.card} />
    <ColourSwatchDot color={palette.primary} />
  </span>
)
