/** Why a service of the phone did not do what it was asked. */
export class ShellFailure extends Error {
  /** The member himself called it off; nothing went wrong. */
  readonly cancelled: boolean

  constructor(readonly errMsg: string, options: { cancelled?: boolean, cause?: unknown } = {}) {
    super(errMsg, { cause: options.cause })
    this.name = 'ShellFailure'
    this.cancelled = options.cancelled ?? false
  }
}

/** A page's code didn't arrive. Nothing has changed, so it can be tried again. */
export class PageUnreachable extends ShellFailure {}

export function unavailable(service: string): ShellFailure {
  return new ShellFailure(`${service}:fail unavailable`)
}
