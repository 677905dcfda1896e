// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { reactive } from 'vue'
import { expect, test } from 'vitest'
import type { Voice } from '@/common/escort/useVoice'
import type { SkillForm } from './useSkillForm'
import type { VoiceRecorder } from './useVoiceRecorder'
import VoiceIntroduction from './VoiceIntroduction.vue'

const finger = { pointerType: 'touch', pressure: 1 }
const mouse = { pointerType: 'mouse', pressure: 0.5 }
/** The press that Chromium makes of a screen reader's double tap. */
const doubleTap = { pointerType: 'mouse', pressure: 0 }

/** A click without a press, as other screen readers send it. */
const click = undefined

test.each([
  ['a finger records while it holds the button', [finger, finger], 'on off, on off'],
  ['so does a mouse', [mouse], 'on off'],
  ['a double tap by Android\'s screen reader begins, and the next one ends', [doubleTap, doubleTap, doubleTap], 'off on, on off, off on'],
  ['so does a click', [click, click, click], 'on, off, on'],
  ['a finger ends what a screen reader has begun', [doubleTap, finger, finger], 'off on, on off, on off'],
  ['a click begins after a finger has held the button', [finger, click], 'on off, on'],
])('%s', (_, presses, recorded) => {
  const state = reactive({ recording: false, recordTime: '00:00' })
  const recorder = { state, begin: () => (state.recording = true), end: () => (state.recording = false) } as unknown as VoiceRecorder
  const button = mount(VoiceIntroduction, { props: { form: {} as SkillForm, recorder, voice: {} as Voice } }).get<HTMLElement>('.record-button').element
  button.setPointerCapture = () => {}
  const after = (event: Event) => button.dispatchEvent(event) && state.recording ? 'on' : 'off'
  expect(presses.map(press => {
    if (!press) return after(new MouseEvent('click', { detail: 0 }))
    const held = after(new PointerEvent('pointerdown', press))
    button.dispatchEvent(new PointerEvent('pointerup', { ...press, pressure: 0 }))
    return `${held} ${after(new MouseEvent('click', { detail: 1 }))}`
  }).join(', ')).toBe(recorded)
})
