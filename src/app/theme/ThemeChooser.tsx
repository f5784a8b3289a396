import { useAtomValue } from 'jotai'
import BoltIcon from '~icons/ic/round-bolt'
import DarkIcon from '~icons/ic/round-dark-mode'
import LightIcon from '~icons/ic/round-light-mode'
import { authControllerCell, themeNameCell } from '../../core/people/AuthController.ts'
import { ColourSwatchDot } from './ColourSwatchDot.tsx'
import { type AppPalette, paletteByName } from './palettes.ts'
import styles from './ThemeChooser.module.css'

const themes = [
  { name: 'light', label: 'فاتح', icon: LightIcon, color: '#FFD54F' },
  { name: 'dark', label: 'ليلي', icon: DarkIcon, color: '#7C4DFF' },
  { name: 'cyberpunk', label: 'سايبر', icon: BoltIcon, color: '#00E5FF' },
]

const themesForAdmins = themes.toReversed().map((theme) => ({ ...theme, label: paletteByName(theme.name)?.label }))

interface ThemeChooserProps {
  isLarge?: boolean
  /** Shows the full names, with the darkest theme first. */
  isForAdmins?: boolean
}

/** The three themes side by side. A tap applies one to the whole app. Large ones fill the page's width. */
export function ThemeChooser({ isLarge = false, isForAdmins = false }: ThemeChooserProps) {
  const chosen = useAtomValue(themeNameCell)
  const auth = useAtomValue(authControllerCell)
  return (
    <fieldset className={styles.chooser} data-large={isLarge} aria-label="المظهر" dir="rtl">
      {(isForAdmins ? themesForAdmins : themes).map(({ name, label, icon: Icon, color }) => (
        <button
          key={name}
          type="button"
          className={styles.theme}
          aria-pressed={name === chosen}
          style={{ '--accent': color }}
          onClick={() => auth.setTheme(name)}
        >
          <Icon width={14} height={14} />
          {label}
          {isLarge && <Swatches palette={paletteByName(name)} />}
        </button>
      ))}
    </fieldset>
  )
}

const Swatches = ({ palette }: { palette?: AppPalette }) =>
  palette && (
    <span className={styles.swatches}>
      <ColourSwatchDot color={palette.background} />
      <ColourSwatchDot color={palette.card} />
      <ColourSwatchDot color={palette.primary} />
    </span>
  )
