// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ShellFailure } from '@/shell/failure'
import type { Microphone } from '@/shell/phone/microphone'
import { openPage } from '@/testing/openPage'
import { useVoiceRecorder } from './useVoiceRecorder'

/** `asks`: time until the escort allows the microphone. `starts`: time until the microphone records. Both in milliseconds. */
let phone: { asks: number, starts: number, refusal?: string }
let heard: { seconds: number }[]
let told: string[]
let open: number
let lose: () => void

beforeEach(() => {
  vi.useFakeTimers()
  phone = { asks: 0, starts: 100 }
  heard = []
  told = []
  open = 0
  const pause = (time: number) => new Promise(resolve => setTimeout(resolve, time))
  globalThis.shellScript = {
    prepareMicrophone: () => true,
    async openMicrophone(lost: () => void): Promise<Microphone> {
      await pause(phone.asks)
      if (phone.refusal) throw new ShellFailure(phone.refusal)
      lose = lost
      open++
      let begun = 0
      let released = false
      const release = () => {
        if (!released) open--
        released = true
      }
      return {
        async record() {
          await pause(phone.starts)
          begun = Date.now()
        },
        stop() {
          release()
          return { filePath: 'blob:voice', duration: Date.now() - begun }
        },
        release,
      }
    },
    showToast: ({ title }: { title: string }) => told.push(title),
    showModal: async ({ content }: { content: string }) => {
      told.push(content)
      return { confirm: true }
    },
  }
})
afterEach(() => void vi.useRealTimers())

function openForm() {
  const { used: recorder, ...page } = openPage(() => useVoiceRecorder(({ duration }) => heard.push({ seconds: duration / 1000 })))
  return {
    recorder, ...page,
    async press(time: number) {
      void recorder.begin()
      await vi.advanceTimersByTimeAsync(time)
      recorder.end()
      await vi.advanceTimersByTimeAsync(10_000)
    },
  }
}

test.each([
  ['a press of three seconds records a voice', {}, 3100, [{ seconds: 3 }], []],
  ['a press of one second is too short', {}, 1000, [], ['请按住话筒不放说话，时长至少1秒']],
  ['a press that ends before the microphone has started records nothing', { starts: 500 }, 200, [], ['请按住话筒不放说话，时长至少1秒']],
  ['a press that ends while the phone asks for the microphone records nothing', { asks: 2000 }, 1000, [], ['请按住话筒不放说话']],
  ['a microphone that starts too late records nothing', { starts: 4000 }, 6000, [], []],
  ['an escort who forbids the microphone is told to allow it', { refusal: 'record:fail auth deny' }, 3000, [], ['请手动开启录音权限后重试']],
  ['an escort whose phone can\'t record is told so', { refusal: 'record:fail unavailable' }, 3000, [], ['当前设备不支持录音功能']],
  ['a recording ends after three minutes, though the button is still pressed', {}, 200_000, [{ seconds: 179.9 }], ['最长录制3分钟']],
])('%s, and the next press records again', async (_, conditions, time, recordings, words) => {
  Object.assign(phone, conditions)
  const { recorder, press } = openForm()
  await press(time)
  expect([heard, told, open, recorder.state]).toEqual([recordings, words, 0, { recording: false, recordTime: '00:00' }])
  Object.assign(phone, { asks: 0, starts: 100, refusal: undefined })
  await press(2100)
  expect(heard.at(-1)).toEqual({ seconds: 2 })
})

test('another page or a call ends a recording, drops it and releases the microphone', async () => {
  const { recorder, press, hide, show } = openForm()
  for (const interrupt of [hide, () => lose()]) {
    void recorder.begin()
    await vi.advanceTimersByTimeAsync(65_200)
    expect(recorder.state).toEqual({ recording: true, recordTime: '01:05' })
    interrupt()
    expect([recorder.state.recording, open]).toEqual([false, 0])
    show()
  }
  // Leaving also ends a press while the phone still asks the escort to allow the microphone.
  phone.asks = 1000
  void recorder.begin()
  hide()
  await vi.advanceTimersByTimeAsync(5000)
  expect([heard, told, open]).toEqual([[], ['录音失败，请重试'], 0])
  await press(4100)
  expect(heard).toEqual([{ seconds: 3 }])
})
