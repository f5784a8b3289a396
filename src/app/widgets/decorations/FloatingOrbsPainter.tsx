import styles from './Decoration.module.css'
import { Glow } from './Glow.tsx'

/** The place that each light goes round, how far it goes from there, and where in the cycle it begins. */
const orbs = [
  { left: '20%', top: '8%', x: 30, y: 20, phase: 0, radius: 140, color: 'var(--primary)', strength: [8, 2] },
  { left: '80%', top: '70%', x: 25, y: 30, phase: 0.24, radius: 120, color: 'var(--secondary)', strength: [6, 1] },
  { left: '50%', top: '35%', x: 40, y: 20, phase: 0.48, radius: 100, color: 'var(--success)', strength: [3, 0.5] },
] as const

/** Three lights that float behind a page. The cycle is a time as CSS writes it. */
export function FloatingOrbsPainter({ cycle }: { cycle: string }) {
  return (
    <div className={styles.fill} style={{ '--cycle': cycle }} aria-hidden>
      {orbs.map(({ left, top, x, y, phase, radius, color, strength }) => (
        <div
          key={color}
          className={styles.across}
          style={{ left, top, '--x': `${x}px`, '--y': `${y}px`, '--phase': phase }}
        >
          <div className={styles.down}>
            <Glow color={color} strength={strength} radius={`${radius}px`} />
          </div>
        </div>
      ))}
    </div>
  )
}
