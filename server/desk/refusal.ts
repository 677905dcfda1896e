export class Refusal extends Error {
  constructor(message: string, readonly code: number) {
    super(message)
  }
}

/** Ends a request with a text for the member; nothing after it runs. */
export function refuse(message: string, code = -1): never {
  throw new Refusal(message, code)
}
