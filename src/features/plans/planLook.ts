import FilledHomeIcon from '~icons/ic/baseline-home'
import HomeIcon from '~icons/ic/outline-cottage'
import OutlinedHomeIcon from '~icons/ic/outline-home'
import ApartmentIcon from '~icons/ic/round-apartment'
import HomeWorkIcon from '~icons/ic/round-home-work'
import StarIcon from '~icons/ic/round-star'
import type { Icon } from '../../app/Icon.ts'

const names: Readonly<Record<string, string>> = {
  Free: 'مجاني',
  Starter: 'المبتدئة',
  Standard: 'القياسية',
  Pro: 'الاحترافية',
  Agency: 'الوكالة',
}

/** Any other plan is called as it is stored. */
export const planArabicName = (name: string): string => names[name] ?? name

const icons: Readonly<Record<string, Icon>> = {
  free: OutlinedHomeIcon,
  starter: HomeIcon,
  standard: FilledHomeIcon,
  pro: HomeWorkIcon,
  agency: ApartmentIcon,
}

export const planIconFor = (name: string): Icon => icons[name.toLowerCase()] ?? StarIcon

/** The plan's own colour, for style sheets. */
export const planColorFromHex = (hex: string): string => (/^#[\da-f]{6}$/i.test(hex) ? hex : 'var(--primary)')

/** "2 بيوت", "1 بيت" */
export const housesText = (count: number): string => `${count} ${count === 1 ? 'بيت' : 'بيوت'}`
