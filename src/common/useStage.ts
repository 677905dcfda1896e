import { onScopeDispose } from 'vue'
import { ShellFailure } from '@/shell/failure'

/** What a stage waits for ends with this where another stage has begun. */
const over = new ShellFailure('fail over', { cancelled: true })

/** Continues with the answer only while the stage lasts. */
export type Still = <Answer>(answer: Promise<Answer> | Answer) => Promise<Answer>

/**
 * What is under way on a page: each stage drops whatever an earlier one still waits for, timers too. So does leaving the page, for
 * good. A question whose newest answer alone counts is a stage, too.
 */
export function useStage() {
  let turn = 0
  let timers: ReturnType<typeof setTimeout>[] = []
  function end(): void {
    turn++
    timers.forEach(clearTimeout)
    timers = []
  }
  let isLeft = false
  onScopeDispose(() => {
    isLeft = true
    end()
  })
  const lasts = (mine: number) => mine === turn && !isLeft

  const stillOf = (mine: number): Still => async answer => {
    const heard = await Promise.resolve(answer).catch(failure => {
      throw lasts(mine) ? failure : over
    })
    if (!lasts(mine)) throw over
    return heard
  }

  /** Runs something as a part of the present stage. Promises its result, or nothing if the stage ends before it. */
  function within<Result>(run: (still: Still) => Promise<Result>): Promise<Result | undefined> {
    return run(stillOf(turn)).catch(failure => {
      if (failure !== over) throw failure
      return undefined
    })
  }

  return {
    end, within,
    begin<Result>(run: (still: Still) => Promise<Result>): Promise<Result | undefined> {
      end()
      return within(run)
    },
    /** Runs something later, unless the stage has ended by then. */
    later(run: () => void, wait: number): ReturnType<typeof setTimeout> {
      const mine = turn
      const timer = setTimeout(() => lasts(mine) && run(), wait)
      timers.push(timer)
      return timer
    },
    /** Drops whatever would follow in the caller. */
    stop(): never {
      throw over
    },
  }
}
