import { onScopeDispose } from 'vue'
import { ShellFailure } from '@/shell/failure'

/** The failure with which an earlier stage ends when another one has begun. */
const over = new ShellFailure('fail over', { cancelled: true })

/** Continues with the answer only while the stage lasts. */
export type Still = <Answer>(answer: Promise<Answer> | Answer) => Promise<Answer>

/**
 * The work that is under way on a page. Each stage drops everything that an earlier one still waits for, timers too. Leaving the page
 * drops all for good. A question of which only the newest answer counts is a stage, too.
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
    /** Ends the caller's work here. */
    stop(): never {
      throw over
    },
  }
}
