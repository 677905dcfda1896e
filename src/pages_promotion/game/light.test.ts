import { expect, test } from 'vitest'
import { lightSteps } from './light'

/** Runs the light and returns the cells it has lit. The draw is known after the given number of steps. */
function run(drawn: number, after = 0) {
  const cells: number[] = []
  let time = 0
  for (const { cell, lasts } of lightSteps(() => cells.length > after ? drawn : undefined)) {
    cells.push(cell)
    time += lasts
  }
  return { cells, time }
}

test.each([[0, 41, 5000], [7, 48, 9700]])('the light stops on cell %i in its sixth lap', (drawn, steps, milliseconds) => {
  const { cells, time } = run(drawn)
  expect([cells.at(-1), cells.length, time]).toEqual([drawn, steps, milliseconds])
})

test('the light runs on until the draw is known, and slows down only then', () => {
  const { cells, time } = run(2, 400)
  expect([cells.at(-1), cells.length]).toEqual([2, 400 + 8 + 11])
  expect(time).toBe(run(2).time + (cells.length - run(2).cells.length) * 50)
})

test('the light also comes to an end when the prize has no cell', () => {
  expect(run(-1).time).toBe(run(0).time)
})
