import { parentPort, workerData } from 'node:worker_threads'

/** What the function is asked, and what it answers, on the way between two threads. */
export interface FunctionRequest {
  address: string
  method: string
  headers: [string, string][]
  body: ArrayBuffer | null
}

export interface FunctionAnswer {
  status: number
  headers: [string, string][]
  body: ArrayBuffer
}

type Handler = (request: Request) => Response | Promise<Response>

/** Bundled in front of the function: all that it may use besides the web's own interfaces. */
const Deno = {
  env: { get: (name: string) => process.env[name] },

  async serve(handler: Handler) {
    const { address, ...request }: FunctionRequest = workerData
    const response = await handler(new Request(address, request))
    if (!(response instanceof Response)) throw new TypeError('A function must answer with a Response')
    const answer: FunctionAnswer = {
      status: response.status,
      headers: [...response.headers],
      body: await response.arrayBuffer(),
    }
    parentPort?.postMessage(answer)
  },
}

Object.assign(globalThis, { Deno })
