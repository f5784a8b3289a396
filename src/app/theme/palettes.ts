export type ThemeName = 'light' | 'dark' | 'cyberpunk'

/** The colours of one theme, as CSS writes them: #RRGGBB, or #RRGGBBAA for a tint. */
export interface AppPalette {
  readonly name: ThemeName
  readonly label: string
  readonly isDark: boolean
  /** The page behind everything; also the letters on an accent colour in dark themes. */
  readonly background: string
  readonly surface: string
  readonly card: string
  readonly cardAlt: string
  readonly border: string
  readonly primary: string
  /** The accent of the owner mode. */
  readonly secondary: string
  readonly success: string
  readonly warning: string
  readonly error: string
  /** The accent of the admin mode, and of what stands out. */
  readonly gold: string
  readonly textPrimary: string
  readonly textMuted: string
  readonly textSecondary: string
  readonly violet: string
  readonly info: string
  readonly badge: string
  readonly overlay1: string
  readonly overlay2: string
  readonly overlay3: string
  readonly overlay4: string
  readonly overlay5: string
  readonly shadow: string
  readonly shadowSoft: string
}

export const lightPalette: AppPalette = {
  name: 'light',
  label: 'فاتح',
  isDark: false,
  background: '#F5F5F5',
  surface: '#FAFAFA',
  card: '#FFFFFF',
  cardAlt: '#F0F0F0',
  border: '#E8E8E8',
  primary: '#0288D1',
  secondary: '#8E24AA',
  success: '#2E7D32',
  warning: '#EF6C00',
  error: '#C62828',
  gold: '#F9A825',
  textPrimary: '#212121',
  textMuted: '#9E9E9E',
  textSecondary: '#616161',
  violet: '#7B1FA2',
  info: '#1565C0',
  badge: '#AD1457',
  overlay1: '#0000001A',
  overlay2: '#0000001A',
  overlay3: '#0000000D',
  overlay4: '#0000000D',
  overlay5: '#0000001A',
  shadow: '#00000033',
  shadowSoft: '#0000000A',
}

const darkPalette: AppPalette = {
  name: 'dark',
  label: 'ليلي',
  isDark: true,
  background: '#121212',
  surface: '#1E1E1E',
  card: '#2A2A2A',
  cardAlt: '#333333',
  border: '#3A3A3A',
  primary: '#4FC3F7',
  secondary: '#CE93D8',
  success: '#66BB6A',
  warning: '#FFA726',
  error: '#EF5350',
  gold: '#FFD54F',
  textPrimary: '#E0E0E0',
  textMuted: '#757575',
  textSecondary: '#BDBDBD',
  violet: '#AB47BC',
  info: '#42A5F5',
  badge: '#F06292',
  overlay1: '#FFFFFF0F',
  overlay2: '#FFFFFF1A',
  overlay3: '#FFFFFF08',
  overlay4: '#FFFFFF08',
  overlay5: '#FFFFFF0F',
  shadow: '#00000033',
  shadowSoft: '#0000001A',
}

const cyberpunkPalette: AppPalette = {
  name: 'cyberpunk',
  label: 'سايبربانك',
  isDark: true,
  background: '#050510',
  surface: '#0A0A1A',
  card: '#111128',
  cardAlt: '#1A1A3E',
  border: '#222255',
  primary: '#00F0FF',
  secondary: '#FF00E5',
  success: '#39FF14',
  warning: '#FF9100',
  error: '#FF0055',
  gold: '#FFD700',
  textPrimary: '#EEEEEE',
  textMuted: '#5A5A8A',
  textSecondary: '#9A9AC0',
  violet: '#7B2FFF',
  info: '#00B4FF',
  badge: '#FF0080',
  overlay1: '#FFFFFF1A',
  overlay2: '#FFFFFF33',
  overlay3: '#FFFFFF0D',
  overlay4: '#FFFFFF0D',
  overlay5: '#FFFFFF1A',
  shadow: '#00000044',
  shadowSoft: '#0000001A',
}

export const palettes: readonly AppPalette[] = [lightPalette, darkPalette, cyberpunkPalette]

export function paletteByName(name: string): AppPalette | undefined {
  return palettes.find((palette) => palette.name === name)
}
