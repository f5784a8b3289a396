import { defineConfig, mergeConfig } from 'vitest/config'
import app from './vite.config.ts'

/** A zone whose clocks change: who counts days in hours fails here. */
process.env.TZ = 'Europe/Paris'

interface Wishes {
  globalSetup?: string
  retry?: number
  pool?: 'threads'
  isolate?: boolean
}

const project = (name: string, include: string[], more: Wishes = {}) => ({
  extends: true as const,
  // Only a test that hangs may fail by the clock: other work can slow this machine down a lot.
  test: {
    name,
    include,
    testTimeout: 120_000,
    hookTimeout: 120_000,
    expect: { poll: { timeout: 60_000 } },
    ...more,
  },
})

export default mergeConfig(
  app,
  defineConfig({
    test: {
      silent: 'passed-only',
      projects: [
        // These files change clocks and globals, so each begins with fresh modules.
        project('logic', ['src/**/*.test.ts'], { pool: 'threads' }),
        // Not isolated: a process compiles its database, or opens its browser, once for all files that it runs.
        project('backend', ['backend/**/*.test.ts', 'supabase/**/*.test.ts'], { isolate: false }),
        // A busy machine may disturb a test once. `npm test` names each one that passed only when repeated.
        project('browser', ['e2e/**/*.test.ts'], {
          globalSetup: 'e2e/startServer.ts',
          isolate: false,
          retry: 1,
        }),
      ],
    },
  }),
)
