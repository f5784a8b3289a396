import type { SVGProps } from 'react'
import Arrow from '~icons/ic/round-send'

/** Flies to the left, as the page is read. */
export const SendIcon = (props: SVGProps<SVGSVGElement>) => <Arrow {...props} style={{ transform: 'scaleX(-1)' }} />
