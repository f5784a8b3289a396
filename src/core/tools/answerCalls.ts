import { expose } from 'comlink'

/**
 * Answers, in a worker, what the page calls through its `workerLink`. The worker holds a lock for as long as it lives.
 * The browser frees it however the worker ends, and by that the page learns of an end that nothing else reports.
 */
export function answerCalls(api: object): void {
  expose(api)
  const life = crypto.randomUUID()
  void navigator.locks.request(life, () => {
    postMessage({ life })
    return new Promise(() => {})
  })
}
