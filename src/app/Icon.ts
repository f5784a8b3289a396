import type { ComponentType, SVGProps } from 'react'

/** What `~icons/…` gives. */
export type Icon = ComponentType<SVGProps<SVGSVGElement>>
