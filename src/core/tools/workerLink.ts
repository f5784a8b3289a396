import { type Remote, wrap } from 'comlink'

interface WorkerLink<T> {
  isOpen(): boolean
  call<R>(step: (worker: Remote<T>) => Promise<R>): Promise<R>
}

/**
 * Calls a worker, which is started at the first call. If its file could not be loaded, or if it has crashed, its calls
 * raise instead of waiting for ever, and the next call starts another worker.
 */
export function workerLink<T>(create: () => Worker): WorkerLink<T> {
  let remote: Remote<T> | undefined
  const waiting = new Set<(error: Error) => void>()

  function open(): Remote<T> {
    const worker = create()
    const opened = wrap<T>(worker)
    const end = (message: string) => {
      worker.terminate()
      if (remote !== opened) return
      remote = undefined
      for (const refuse of waiting) refuse(new Error(message))
    }
    worker.addEventListener('error', ({ message }) => end(message || 'The worker was not loaded'))
    worker.addEventListener('message', ({ data }) => {
      if (data?.life) void navigator.locks.request(data.life, () => end('The worker has ended'))
    })
    return opened
  }

  return {
    isOpen: () => remote !== undefined,
    async call(step) {
      remote ??= open()
      const answer = step(remote)
      return new Promise((resolve, reject) => {
        waiting.add(reject)
        const end = () => waiting.delete(reject)
        answer.then(resolve, reject).finally(end)
      })
    },
  }
}
