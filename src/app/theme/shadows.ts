/** A glow all around, as a CSS shadow. The opacity runs from 0 to 1. */
export function tintedShadow(color: string, blur: number, opacity: number): string {
  return `0 0 ${blur}px color-mix(in srgb, ${color} ${Number((opacity * 100).toFixed(1))}%, transparent)`
}

/** The glow of a view of that size. */
export function glowShadow(color: string, size: number, intensity = 0.6): string {
  return tintedShadow(color, size * 0.5, intensity * 0.3)
}
