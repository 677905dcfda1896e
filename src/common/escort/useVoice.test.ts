// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { openPage } from '@/testing/openPage'
import { formatTime, useVoice, voiceLength } from './useVoice'

interface Heard {
  address: string
  sounds: boolean
  released: boolean
  moved(time: number, length: number, paused?: boolean): void
  ended(): void
  failed(): void
}
let heard: Heard[]

beforeEach(() => {
  heard = []
  globalThis.shellScript = {
    openSound(address: string, events: Pick<Heard, 'moved' | 'ended' | 'failed'>) {
      const sound = { address, sounds: false, released: false, ...events }
      heard.push(sound)
      return {
        play: () => (sound.sounds = true),
        pause: () => (sound.sounds = false),
        release: () => Object.assign(sound, { sounds: false, released: true }),
      }
    },
  }
})
afterEach(() => void vi.useRealTimers())

test.each([[0, '00:00'], [65.9, '01:05'], [3600, '60:00'], [6000, '100:00'], [NaN, '00:00'], [-1, '00:00']])('%s seconds read %s', (seconds, text) =>
  expect(formatTime(seconds)).toBe(text))

test('one voice plays at a time: in a list the other ends, on a profile it pauses where it is', () => {
  const { used: list } = openPage(() => useVoice())
  const { used: profile } = openPage(() => useVoice({ pauses: true }))
  list.toggle(1, 'a.wav')
  heard[0]!.moved(3.9, 8)
  profile.toggle(2, 'b.wav')
  expect([list.state, heard[0]!.released]).toEqual([{ key: undefined, playing: false, time: 0 }, true])
  heard[1]!.moved(5, 9)
  list.toggle(1, 'a.wav')
  expect([profile.state, heard[1]!.released]).toEqual([{ key: 2, playing: false, time: 5 }, false])
  // The paused voice goes on where it was.
  profile.toggle(2, 'b.wav')
  expect([heard[1]!.sounds, heard[2]!.sounds, heard.length]).toEqual([true, false, 3])
})

test('a voice that the phone has paused goes on with the next tap', () => {
  const { used: voice } = openPage(() => useVoice())
  voice.toggle(1, 'a.wav')
  heard[0]!.moved(2, 8, true)
  expect(voice.state.playing).toBe(false)
  voice.toggle(1, 'a.wav')
  expect([voice.state.playing, heard.length]).toEqual([true, 1])
})

test('a voice ends only when the player says so, even past its stated length', () => {
  const failed = vi.fn()
  const { used: voice, leave } = openPage(() => useVoice({ failed }))
  voice.toggle(1, 'c.wav')
  heard[0]!.moved(4.2, 4)
  expect([voice.state.playing, voiceLength('c.wav')]).toEqual([true, 4])
  heard[0]!.ended()
  expect(voice.state).toEqual({ key: undefined, playing: false, time: 0 })
  voice.toggle(1, 'c.wav')
  heard[1]!.failed()
  expect([voice.state.playing, failed.mock.calls.length]).toEqual([false, 1])
  voice.toggle(1, 'c.wav')
  leave()
  expect(heard.every(({ released }) => released)).toBe(true)
})

test('the length of a voice is loaded once, and given up after a while', async () => {
  vi.useFakeTimers()
  const { used: voice } = openPage(() => useVoice())
  voice.preload(['d.wav', 'e.wav', '', undefined])
  expect(heard.map(({ address }) => address.split('/').at(-1))).toEqual(['d.wav', 'e.wav'])
  heard[0]!.moved(0, 12.7)
  expect([voiceLength('d.wav'), heard[0]!.released, heard[1]!.released]).toEqual([12, true, false])
  await vi.advanceTimersByTimeAsync(1500)
  expect([voiceLength('e.wav'), heard[1]!.released]).toEqual([0, true])
  voice.preload(['d.wav'])
  expect(heard).toHaveLength(2)
})
