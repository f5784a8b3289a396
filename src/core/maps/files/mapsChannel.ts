/** A message about the maps on this device, between the app's windows and their workers. */
type Word = { readonly release: string } | 'changed'

const name = 'nuvra_maps'

/** All listeners get the message, also those of the sender. */
export function tellMapUsers(word: Word): void {
  const channel = new BroadcastChannel(name)
  channel.postMessage(word)
  channel.close()
}

/** Calls `listen` with each message. Returns the function that ends this. */
export function hearOfMaps(listen: (word: Word) => void): () => void {
  const channel = new BroadcastChannel(name)
  channel.onmessage = ({ data }: MessageEvent<Word>) => listen(data)
  return () => channel.close()
}
