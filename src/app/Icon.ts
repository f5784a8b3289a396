import type { ComponentType, SVGProps } from 'react'

/** The type of the icons from `~icons/…`. */
export type Icon = ComponentType<SVGProps<SVGSVGElement>>
