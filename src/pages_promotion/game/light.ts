/** The light that runs over the wheel's cells, slows down and stops on what was drawn. */
export const CELLS = 8

interface Step {
  cell: number
  /** How long it stays there, in milliseconds. */
  lasts: number
}

/** Five laps, then a stop in the sixth; until the draw is known, the light stays in the fourth. Without a cell, -1, it stops after the fifth. */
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
