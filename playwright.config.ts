import { defineConfig } from '@playwright/test'
import { browserPath, phone } from './scripts/browser'

export default defineConfig({
  testDir: 'e2e',
  outputDir: 'test-results/journeys',
  fullyParallel: true,
  workers: '75%',
  forbidOnly: !!process.env.CI,
  // On a busy processor a journey may miss messages that are shown for two seconds.
  retries: 2,
  timeout: 90_000,
  expect: { timeout: 15_000 },
  use: {
    ...phone,
    // The same browser without windows of its own needs 40 % less of the processor. Its microphones hear a beep each second.
    launchOptions: { executablePath: browserPath('chromium-headless-shell'), args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'] },
    screenshot: 'only-on-failure',
  },
})
