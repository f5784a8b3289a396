import styles from './Decoration.module.css'

interface GlowProps {
  color: string
  /** Its opacity in the middle and halfway to the rim, in percent. */
  strength: readonly [middle: number, halfway: number]
  /** As CSS writes it. */
  radius: string
  left?: string
  top?: string
}

/** A round glow that fades towards its rim. */
export function Glow({ color, strength: [middle, halfway], radius, left = '0', top = '0' }: GlowProps) {
  const tint = (percent: number) => `color-mix(in srgb, ${color} ${percent}%, transparent)`
  const background = `radial-gradient(closest-side, ${tint(middle)}, ${tint(halfway)} 50%, transparent)`
  return <div className={styles.glow} style={{ left, top, width: `calc(2 * ${radius})`, aspectRatio: 1, background }} />
}
