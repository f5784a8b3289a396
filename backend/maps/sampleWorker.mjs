import { tsImport } from 'tsx/esm/api'

// A thread of its own does not know TypeScript.
await tsImport('./cutSamples.ts', import.meta.url)
