import { defineConfig } from '@playwright/test'
import { browserPath, phone } from './scripts/browser'

export default defineConfig({
  testDir: 'e2e',
  outputDir: 'test-results/journeys',
  fullyParallel: true,
  workers: '50%',
  forbidOnly: !!process.env.CI,
  // Messages that stand for two seconds pass unseen where the processor is taken.
  retries: 2,
  timeout: 90_000,
  expect: { timeout: 15_000 },
  use: { ...phone, launchOptions: { executablePath: browserPath() }, screenshot: 'only-on-failure' },
})
