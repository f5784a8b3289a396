import { defineConfig, mergeConfig } from 'vitest/config'
import app from './vite.config.ts'

/** A zone whose clocks change: who counts days in hours fails here. */
process.env.TZ = 'Europe/Paris'

const project = (name: string, include: string[], timeout: number, globalSetup?: string) => ({
  extends: true as const,
  test: { name, include, testTimeout: timeout, hookTimeout: 60_000, globalSetup },
})

export default mergeConfig(
  app,
  defineConfig({
    test: {
      projects: [
        project('logic', ['src/**/*.test.ts'], 10_000),
        project('backend', ['backend/**/*.test.ts', 'supabase/**/*.test.ts'], 30_000),
        project('browser', ['e2e/**/*.test.ts'], 90_000, 'e2e/startServer.ts'),
      ],
    },
  }),
)
