import type { SVGProps } from 'react'
import Arrow from '~icons/ic/round-send'

/** Points to the left, since the page is read from right to left. */
export const SendIcon = (props: SVGProps<SVGSVGElement>) => <Arrow {...props} style={{ transform: 'scaleX(-1)' }} />
