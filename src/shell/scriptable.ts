/** In builds for tests, `globalThis.shellScript` may replace any service of the phone. Other builds have nothing of this. */
declare const __SCRIPTED_SHELL__: boolean | undefined
declare global {
  var shellScript: Record<string, (...args: never[]) => unknown> | undefined
}

export function scriptable<Service extends (...args: never[]) => unknown>(name: string, real: Service): Service {
  if (typeof __SCRIPTED_SHELL__ === 'undefined' || !__SCRIPTED_SHELL__) return real
  return ((...args) => (globalThis.shellScript?.[name] ?? real)(...args)) as Service
}
