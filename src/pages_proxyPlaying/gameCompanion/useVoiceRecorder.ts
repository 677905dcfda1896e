/** Records the escort's voice for as long as they hold the button. */
import { onScopeDispose, reactive } from 'vue'
import { formatTime } from '@/common/escort/useVoice'
import { showToast } from '@/common/toast'
import { ShellFailure } from '@/shell/failure'
import { openMicrophone, prepareMicrophone, type Microphone, type Recording } from '@/shell/phone/microphone'
import { showModal } from '@/shell/screen/overlays'
import { onHide } from '@/shell/page'

const SHORTEST = 1000
const LONGEST = 180_000
/** Milliseconds that the microphone may take to start. Later it would record although nobody holds the button. */
const PATIENCE = 3000

/** One press of the button, from its first touch on. Events of the microphone after the end of its press are ignored. */
interface Press {
  held: boolean
  microphone?: Microphone
  timers: ReturnType<typeof setTimeout>[]
}

export function useVoiceRecorder(recorded: (recording: Recording) => void) {
  const state = reactive({ recording: false, recordTime: '00:00' })
  let press: Press | undefined

  /** Releases the microphone, and drops the recording. */
  function drop(): void {
    press?.microphone?.release()
    press?.timers.forEach(clearTimeout)
    press = undefined
    Object.assign(state, { recording: false, recordTime: '00:00' })
  }
  onHide(drop)
  onScopeDispose(drop)

  function prepare(): void {
    if (!prepareMicrophone()) showToast({ title: '当前设备不支持录音功能' })
  }

  async function begin(): Promise<void> {
    if (press) return
    const mine: Press = press = { held: true, timers: [] }
    const after = (time: number, run: () => void) => mine.timers.push(setTimeout(run, time))
    try {
      const microphone = await openMicrophone(() => {
        if (press !== mine) return
        drop()
        showToast({ title: '录音失败，请重试', duration: 2000 })
      })
      if (press !== mine) return microphone.release()
      mine.microphone = microphone
      if (!mine.held) {
        drop()
        return showToast({ title: '请按住话筒不放说话' })
      }
      after(PATIENCE, () => state.recording || drop())
      after(LONGEST, () => {
        end()
        showToast({ title: '最长录制3分钟' })
      })
      await microphone.record()
      if (press !== mine) return
      state.recording = true
      const start = Date.now()
      mine.timers.push(setInterval(() => (state.recordTime = formatTime((Date.now() - start) / 1000)), 1000))
      if (!mine.held) end()
    } catch (failure) {
      if (press !== mine) return
      drop()
      explain(failure)
    }
  }

  /** Ends the press. A recording that hasn't begun yet ends as soon as it begins. */
  function end(): void {
    if (!press) return
    press.held = false
    if (!state.recording) return
    const { microphone } = press
    try {
      const recording = microphone!.stop()
      if (recording.duration >= SHORTEST) recorded(recording)
      else showToast({ title: '请按住话筒不放说话，时长至少1秒', duration: 2000 })
    } catch (failure) {
      console.error('[record]', failure)
      showToast({ title: '录音处理失败，请重试' })
    } finally {
      drop()
    }
  }

  return reactive({ state, prepare, begin, end, drop })
}

export type VoiceRecorder = ReturnType<typeof useVoiceRecorder>

function explain(failure: unknown): void {
  const reason = failure instanceof ShellFailure ? failure.errMsg : ''
  if (reason.includes('auth')) void showModal({ title: '权限不足', content: '请手动开启录音权限后重试', showCancel: false })
  else showToast({ title: reason.includes('unavailable') ? '当前设备不支持录音功能' : '录音初始化失败，请重试' })
}
