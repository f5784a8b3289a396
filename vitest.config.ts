import { defineConfig } from 'vitest/config'

/** A zone whose clocks change: who counts days in hours fails here. */
process.env.TZ = 'Europe/Paris'

const project = (name: string, include: string[], timeout: number) => ({
  extends: true as const,
  test: { name, include, testTimeout: timeout, hookTimeout: 60_000 },
})

export default defineConfig({
  test: {
    projects: [
      project('logic', ['src/**/*.test.ts'], 10_000),
      project('backend', ['backend/**/*.test.ts', 'supabase/**/*.test.ts'], 30_000),
      project('browser', ['e2e/**/*.test.ts'], 90_000),
    ],
  },
})
