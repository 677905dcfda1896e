export class Refusal extends Error {
  constructor(message: string, readonly code: number, readonly data: unknown) {
    super(message)
  }
}

/** Ends a request with a text for the member, and what his phone needs to know beside it; nothing after it runs. */
export function refuse(message: string, code = -1, data: unknown = null): never {
  throw new Refusal(message, code, data)
}
