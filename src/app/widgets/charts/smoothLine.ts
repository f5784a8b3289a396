interface Point {
  readonly x: number
  readonly y: number
}

/** An SVG path through the points, horizontal at each of them. */
export function smoothLine(points: readonly Point[]): string {
  return points
    .map(({ x, y }, index) => {
      const before = points[index - 1]
      if (!before) return `M${x} ${y}`
      const middle = (before.x + x) / 2
      return `C${middle} ${before.y} ${middle} ${y} ${x} ${y}`
    })
    .join('')
}

/** The area between that line and a height. */
export function areaBelow(points: readonly Point[], floor: number): string {
  return `${smoothLine(points)}L${points.at(-1)?.x} ${floor}L${points[0]?.x} ${floor}Z`
}
