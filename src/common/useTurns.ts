/** Runs tasks one after the other, in the order in which they were given. A task that fails doesn't hold up the next ones. */
export function useTurns() {
  let last: Promise<unknown> = Promise.resolve()

  return <Result>(task: () => Promise<Result>): Promise<Result> => {
    const result = last.then(task)
    last = result.catch(() => {})
    return result
  }
}
