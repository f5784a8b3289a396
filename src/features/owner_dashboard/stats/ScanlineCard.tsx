import type { ReactNode } from 'react'
import { ScanLinePainter } from '../../../app/widgets/decorations/ScanLinePainter.tsx'
import styles from './ScanlineCard.module.css'

/** The frame of a chart, with a light that sweeps behind it. */
export const ScanlineCard = ({ color, children }: { color: string; children: ReactNode }) => (
  <div className={styles.card} style={{ '--accent': color }}>
    <ScanLinePainter color={color} cycle="6s" />
    {children}
  </div>
)
