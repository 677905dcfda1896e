export class Refusal extends Error {
  constructor(message: string, readonly code: number, readonly data: unknown) {
    super(message)
  }
}

/** Ends a request with a message for the member, and data that the client needs beside it. Nothing after it runs. */
export function refuse(message: string, code = -1, data: unknown = null): never {
  throw new Refusal(message, code, data)
}
