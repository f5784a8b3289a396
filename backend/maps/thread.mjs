import { workerData } from 'node:worker_threads'
import { tsImport } from 'tsx/esm/api'

// A thread of its own does not know TypeScript.
await tsImport(workerData, import.meta.url)
