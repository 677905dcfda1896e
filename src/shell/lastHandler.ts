/** Reports failures that nothing else has caught: the first line of the message without possible secrets, and the places in the code. */
import type { App } from 'vue'

/** The name and value of a secret in addresses, forms and JSON; the word may be part of a longer name. */
const SECRET = /((?:token|password|code|captcha|mobile|key)\w*["']?[=:]["']?)[^&\s"',}]+/gi

export function reportFailure(error: unknown): void {
  const isError = error instanceof Error
  const text = isError ? `${error.name}: ${error.message}` : String(error)
  // Some browsers repeat the message in the stack.
  const places = isError && error.stack?.replace(error.message, '').match(/https?:[^\s?]+(\?t=\d+)?:\d+:\d+/g)
  console.error('[client]', [
    text.split('\n')[0]!.replace(SECRET, '$1…').replace(/\b\d{11,18}[Xx]?\b/g, '…'), ...places ? places.slice(0, 5) : [],
  ].join('\n'))
  if (isError && error.cause) reportFailure(error.cause)
}

/** Runs all steps. One that fails is reported, and the others still run. */
export function runEach(steps: Iterable<() => void>): void {
  for (const step of steps) {
    try {
      step()
    } catch (failure) {
      reportFailure(failure)
    }
  }
}

export function installLastHandler(app: App): void {
  app.config.errorHandler = reportFailure
  window.addEventListener('error', event => {
    event.preventDefault()
    // This is no fault: the browser only reports a change of size one frame later.
    if (event.message.startsWith('ResizeObserver loop')) return
    reportFailure(event.error ?? event.message)
  })
  window.addEventListener('unhandledrejection', event => {
    event.preventDefault()
    reportFailure(event.reason)
  })
}
