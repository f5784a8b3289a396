const radians = (degrees: number) => (degrees * Math.PI) / 180

/**
 * Calls `onHeading` with the direction in which the phone points, in degrees from north, at most once a frame. Returns
 * the function that ends this.
 */
export function watchCompass(onHeading: (heading: number) => void): () => void {
  let frame: number | undefined
  let newest: DeviceOrientationEvent | undefined

  const tell = () => {
    frame = undefined
    const heading = newest && compassHeading(newest, screen.orientation?.angle ?? 0)
    if (heading !== undefined) onHeading(heading)
  }
  // A phone without a compass sends one event without angles, or none.
  const hear = (event: Event) => {
    if (!(event instanceof DeviceOrientationEvent) || event.alpha === null) return
    newest = event
    frame ??= requestAnimationFrame(tell)
  }
  window.addEventListener('deviceorientationabsolute', hear)
  return () => {
    if (frame !== undefined) cancelAnimationFrame(frame)
    window.removeEventListener('deviceorientationabsolute', hear)
  }
}

type Turn = Pick<DeviceOrientationEvent, 'alpha' | 'beta' | 'gamma'>

/**
 * The direction in which the user looks, whether the phone lies flat in the hand or stands upright in a car. It is the
 * direction that points upwards on the screen and away from the user. `alpha` alone is wrong as soon as the phone
 * stands.
 */
export function compassHeading({ alpha, beta, gamma }: Turn, screenAngle: number): number | undefined {
  if (alpha === null || beta === null || gamma === null) return undefined
  const [a, b, c, angle] = [alpha, beta, gamma, screenAngle].map(radians) as [number, number, number, number]
  const [x, y, z] = [Math.sin(angle), Math.cos(angle), -1]

  // Turns around the phone's long side, then the short one, then the vertical.
  const [x1, z1] = [x * Math.cos(c) + z * Math.sin(c), z * Math.cos(c) - x * Math.sin(c)]
  const y2 = y * Math.cos(b) - z1 * Math.sin(b)
  const east = x1 * Math.cos(a) - y2 * Math.sin(a)
  const north = x1 * Math.sin(a) + y2 * Math.cos(a)
  const heading = (Math.atan2(east, north) * 180) / Math.PI
  return Number.isFinite(heading) ? (heading + 360) % 360 : undefined
}
