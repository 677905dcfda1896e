import { defineConfig } from '@playwright/test'
import { browserPath, phone } from './scripts/browser'

export default defineConfig({
  testDir: 'e2e',
  outputDir: 'test-results/journeys',
  fullyParallel: true,
  workers: '75%',
  forbidOnly: !!process.env.CI,
  timeout: 60_000,
  expect: { timeout: 10_000 },
  use: { ...phone, launchOptions: { executablePath: browserPath() }, screenshot: 'only-on-failure' },
})
