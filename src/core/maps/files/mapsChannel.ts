/** What the app's windows tell each other, and their workers, about the maps on this device. */
type Word = { readonly release: string } | 'changed'

const name = 'nuvra_maps'

/** Everybody hears it, whoever speaks included. */
export function tellMapUsers(word: Word): void {
  const channel = new BroadcastChannel(name)
  channel.postMessage(word)
  channel.close()
}

/** Returns what ends the listening. */
export function hearOfMaps(listen: (word: Word) => void): () => void {
  const channel = new BroadcastChannel(name)
  channel.onmessage = ({ data }: MessageEvent<Word>) => listen(data)
  return () => channel.close()
}
