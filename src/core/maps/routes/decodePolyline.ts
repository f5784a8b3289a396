import { GeoPoint } from '../GeoPoint.ts'

/** Reads a line of places that was packed into a text: steps of 0.00001 degrees, six bits a character. */
export function decodePolyline(text: string): GeoPoint[] {
  const points: GeoPoint[] = []
  let place = 0
  const nextStep = () => {
    let value = 0
    for (let shift = 0; ; shift += 5) {
      const bits = text.charCodeAt(place++) - 63
      if (Number.isNaN(bits)) throw new Error('The line ends inside a number')
      value |= (bits & 0x1f) << shift
      if (bits < 32) return (value >> 1) ^ -(value & 1)
    }
  }
  let [latitude, longitude] = [0, 0]
  while (place < text.length) {
    latitude += nextStep()
    longitude += nextStep()
    points.push(GeoPoint.of(latitude / 100_000, longitude / 100_000))
  }
  return points
}
