import { defineConfig } from '@playwright/test'
import { browserPath, phone } from './scripts/browser'

export default defineConfig({
  testDir: 'e2e',
  outputDir: 'test-results/journeys',
  fullyParallel: true,
  workers: '75%',
  forbidOnly: !!process.env.CI,
  // Messages that stand for two seconds pass unseen where the processor is taken.
  retries: 1,
  timeout: 60_000,
  expect: { timeout: 10_000 },
  use: { ...phone, launchOptions: { executablePath: browserPath() }, screenshot: 'only-on-failure' },
})
