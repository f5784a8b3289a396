import { expose } from 'comlink'

/**
 * Call in a worker: answers what the page calls through its `workerLink`. The worker holds a lock for as long as it
 * lives. The browser frees the lock however the worker ends, so the page notices an end that nothing else reports.
 */
export function answerCalls(api: object): void {
  expose(api)
  const life = crypto.randomUUID()
  void navigator.locks.request(life, () => {
    postMessage({ life })
    return new Promise(() => {})
  })
}
