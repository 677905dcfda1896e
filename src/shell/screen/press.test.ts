// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { showPresses } from './press'

beforeEach(() => {
  vi.useFakeTimers()
  return () => void vi.useRealTimers()
})

showPresses()
mount({ template: '<article role="link"><button><b>抢单</b></button></article>' }, { attachTo: document.body })

const finger = (type: string, at = 0) =>
  document.querySelector('b')!.dispatchEvent(new PointerEvent(`pointer${type}`, { bubbles: true, clientX: 100, clientY: 100 + at }))
const pressed = () => [...document.querySelectorAll('[data-pressed]')].map(element => element.localName)

/** The last column has the pressed element after each step. A number among the steps waits so many milliseconds. */
test.each<[string, (number | (() => void))[], string[]]>([
  ['a finger that rests marks its button until just after it has left', [() => finger('down'), 60, () => finger('up'), 120], ['', 'button', 'button', '']],
  ['a quick tap marks its button for a moment', [() => finger('down'), 20, () => finger('up'), 120], ['', '', 'button', '']],
  ['a finger that scrolls marks nothing', [() => finger('down'), 20, () => finger('cancel'), 200], ['', '', '', '']],
  ['a finger that pulls the page down marks nothing', [() => finger('down'), 20, () => finger('move', 30), 200], ['', '', '', '']],
])('%s', (_, steps, expected) => {
  expect(steps.map(step => {
    if (typeof step === 'number') vi.advanceTimersByTime(step)
    else step()
    return pressed().join()
  })).toEqual(expected)
})
