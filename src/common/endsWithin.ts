/** Waits for work, but no longer than so many milliseconds: some answers never come. Promises whether the work has ended. */
export const endsWithin = (milliseconds: number, work: Promise<unknown>): Promise<boolean> =>
  Promise.race([work.then(() => true), new Promise<false>(resolve => setTimeout(() => resolve(false), milliseconds))])
