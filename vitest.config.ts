import { defineConfig, mergeConfig } from 'vitest/config'
import app from './vite.config.ts'

/** A zone whose clocks change: who counts days in hours fails here. */
process.env.TZ = 'Europe/Paris'

const project = (name: string, include: string[], more: { globalSetup?: string; retry?: number } = {}) => ({
  extends: true as const,
  // Only a test that hangs may fail by the clock: other work can slow this machine down a lot.
  test: {
    name,
    include,
    // Each process opens its browser and compiles its database once, not for each file.
    isolate: false,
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
        project('logic', ['src/**/*.test.ts']),
        project('backend', ['backend/**/*.test.ts', 'supabase/**/*.test.ts']),
        // A busy machine may disturb a test once. `npm test` names each one that passed only when repeated.
        project('browser', ['e2e/**/*.test.ts'], { globalSetup: 'e2e/startServer.ts', retry: 1 }),
      ],
    },
  }),
)
