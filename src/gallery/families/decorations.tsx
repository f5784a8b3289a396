import type { ReactNode } from 'react'
import housePicture from '../../../backend/demo/pictures/algiers-casbah-1.webp'
import { FloatingOrbsPainter } from '../../app/widgets/decorations/FloatingOrbsPainter.tsx'
import { GridGlowPainter } from '../../app/widgets/decorations/GridGlowPainter.tsx'
import { LivePulsePainter } from '../../app/widgets/decorations/LivePulsePainter.tsx'
import { MovingGridPainter } from '../../app/widgets/decorations/MovingGridPainter.tsx'
import { ScanLinePainter } from '../../app/widgets/decorations/ScanLinePainter.tsx'
import { ScannerOverlayPainter } from '../../app/widgets/decorations/ScannerOverlayPainter.tsx'
import { Example } from '../Example.tsx'

export const title = 'Decorations'

export default function Decorations() {
  return (
    <>
      <Example name="MovingGridPainter">
        <Page>
          <MovingGridPainter cycle="4s" />
        </Page>
      </Example>
      <Example name="FloatingOrbsPainter">
        <Page>
          <FloatingOrbsPainter cycle="8s" />
        </Page>
      </Example>
      <Example name="GridGlowPainter">
        <Page>
          <GridGlowPainter />
        </Page>
      </Example>
      <Example name="LivePulsePainter, ScanLinePainter">
        <LivePulsePainter color="var(--success)" cycle="1.5s" />
        <Page height={220}>
          <ScanLinePainter color="var(--secondary)" cycle="4s" />
        </Page>
      </Example>
      <Example name="ScannerOverlayPainter">
        <Page>
          <img src={housePicture} alt="" style={{ width: '100%', height: '100%', objectFit: 'cover' }} />
          <ScannerOverlayPainter />
        </Page>
      </Example>
    </>
  )
}

const Page = ({ height = 320, children }: { height?: number; children: ReactNode }) => (
  <div style={{ position: 'relative', height, background: 'var(--background)' }}>{children}</div>
)
