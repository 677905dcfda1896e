/** A service of the phone that didn't do what it was asked to do. */
export class ShellFailure extends Error {
  /** The member called it off; nothing went wrong. */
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
