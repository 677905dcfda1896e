/** The light that runs over the wheel's cells, slows down and stops on the drawn prize. */
export const CELLS = 8

interface Step {
  cell: number
  /** Milliseconds that the light stays there. */
  lasts: number
}

/** Runs five laps, repeats the fourth until the draw is known, and stops in the sixth: on the drawn cell, or on the first if it is -1. */
export function* lightSteps(drawn: () => number | undefined): Generator<Step, void> {
  let [cell, lap, lasts] = [0, 1, 300]
  while (true) {
    yield { cell, lasts }
    if (lasts > 50) lasts -= 50
    if (lap >= 5 && lasts < 700) lasts += 100
    if (lap === 6 && [cell, -1].includes(drawn()!)) return
    cell = (cell + 1) % CELLS
    if (cell === 0 && (lap !== 4 || drawn() !== undefined)) lap++
  }
}
