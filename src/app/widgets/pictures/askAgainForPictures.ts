import { elapsedSince } from '../../../core/tools/elapsedSince.ts'

const pace = 1000
/** On a poor line the pictures of a list take longer. Not every browser knows its line. */
const firstPatience = () => (navigator.connection?.effectiveType?.endsWith('2g') ? 30_000 : 15_000)
/** The browser needs this time to close the connection of a picture that was given up. */
const pause = 500

interface Wait {
  readonly address: string
  readonly since: number
  readonly patience: number
}

const waits = new WeakMap<HTMLImageElement, Wait>()

/**
 * Asks again for pictures that don't come. Where one has stopped halfway the browser would wait for ever, and six of
 * them hold up everything else from their host. A slow picture goes on where it was, and gets twice the time.
 */
export function askAgainForPictures(): void {
  setInterval(() => [...document.images].forEach(check), pace)
}

function check(picture: HTMLImageElement): void {
  const { complete, src: address } = picture
  if (complete) return
  const wait = waits.get(picture)
  const isKnown = wait?.address === address
  if (isKnown && elapsedSince(wait.since) < wait.patience) return
  waits.set(picture, { address, since: Date.now(), patience: isKnown ? 2 * wait.patience : firstPatience() })
  if (!isKnown) return
  picture.removeAttribute('src')
  setTimeout(() => {
    if (!picture.hasAttribute('src')) picture.src = address
  }, pause)
}
