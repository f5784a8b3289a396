import styles from './Decoration.module.css'

/** One period longer than the visible part, since the wave moves on by one period in each cycle. */
const wave = Array.from({ length: 46 }, (_, index) => {
  const x = 2 * index
  return `${x} ${(10 + 3 * Math.sin((4 * Math.PI * x) / 60)).toFixed(2)}`
})

/** A small animation that shows that the numbers beside it are live. `cycle` is a time as in CSS. */
export function LivePulsePainter({ color, cycle }: { color: string; cycle: string }) {
  return (
    <div className={styles.pulse} style={{ '--accent': color, '--cycle': cycle }} aria-hidden>
      <svg className={styles.wave} width={90} height={20} aria-hidden>
        <polyline points={wave.join(' ')} />
      </svg>
      {[0, 1, 2, 3, 4].map((dot) => (
        <div key={dot} className={styles.dot} style={{ animationDelay: `calc(${-dot} * ${cycle})` }} />
      ))}
    </div>
  )
}
