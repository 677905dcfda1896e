/** The phone's microphone. Browsers record no mp3, so it is made here, while somebody speaks. */
import { createEncoder } from 'wasm-media-encoders'
import encoderAddress from 'wasm-media-encoders/wasm/mp3?url'
import { ShellFailure, unavailable } from '../failure'
import tapAddress from './microphoneTap.js?url&no-inline'
import { quiet } from '../quiet'
import { scriptable } from '../scriptable'

export interface Recording {
  /** An address that `uploadFile` takes. */
  filePath: string
  /** Milliseconds. */
  duration: number
}

export interface Microphone {
  /** Settles when the first sound has been recorded. */
  record: () => Promise<void>
  /** Ends the recording and lets the microphone go. */
  stop: () => Recording
  /** Lets the microphone go and drops the recording. */
  release: () => void
}

let encoder: ReturnType<typeof fetchEncoder> | undefined
async function fetchEncoder() {
  const response = await fetch(encoderAddress)
  if (!response.ok) throw new ShellFailure('record:fail no encoder')
  return createEncoder('audio/mpeg', await response.arrayBuffer()).catch(cause => {
    // Older browsers apply the page's policy for scripts to WebAssembly, too, and don't compile it.
    throw cause instanceof WebAssembly.CompileError || cause instanceof EvalError ? unavailable('record') : cause
  })
}

/** The mp3 encoder: fetched once, and again after a failure. */
function encoderForSpeech() {
  encoder ??= fetchEncoder()
  encoder.catch(() => (encoder = undefined))
  return encoder
}

/** Whether this phone can record. If it can, the encoder begins to load. */
export const prepareMicrophone = scriptable('prepareMicrophone', (): boolean => {
  const able = 'mediaDevices' in navigator && 'AudioWorkletNode' in globalThis && 'WebAssembly' in globalThis
  if (able) encoderForSpeech().catch(() => {})
  return able
})

/** Asks the member for the microphone; a refusal fails as "auth deny". `lost` is called when a call or another program takes it away. */
export const openMicrophone = scriptable('openMicrophone', async (lost: () => void): Promise<Microphone> => {
  if (!prepareMicrophone()) throw unavailable('record')
  const source = await navigator.mediaDevices.getUserMedia({ audio: true }).catch((cause: Error) => {
    if (cause.name === 'NotFoundError') throw unavailable('record')
    throw new ShellFailure(`record:fail ${cause.name === 'NotAllowedError' ? 'auth deny' : cause.name}`, { cause })
  })
  const parts: Uint8Array<ArrayBuffer>[] = []
  const listeners = new AbortController()
  let context: AudioContext | undefined
  let tap: AudioWorkletNode | undefined
  let mp3: Awaited<ReturnType<typeof fetchEncoder>>
  let samples = 0

  function release(): void {
    if (listeners.signal.aborted) return
    listeners.abort()
    if (tap) tap.port.onmessage = null
    for (const track of source.getTracks()) track.stop()
    void context?.close()
    quiet.wanted = false
  }

  async function record(): Promise<void> {
    quiet.wanted = true
    globalThis.speechSynthesis?.cancel()
    context = new AudioContext()
    await context.audioWorklet.addModule(tapAddress)
    mp3 = await encoderForSpeech()
    if (listeners.signal.aborted) return
    mp3.configure({ channels: 1, sampleRate: context.sampleRate, bitrate: 16, outputSampleRate: 16_000 })
    const node = tap = new AudioWorkletNode(context, 'microphone-tap', { channelCount: 1, channelCountMode: 'explicit' })
    context.createMediaStreamSource(source).connect(node).connect(context.destination)
    await new Promise<void>(hears => {
      node.port.onmessage = ({ data }: MessageEvent<Float32Array>) => {
        samples += data.length
        parts.push(mp3.encode([data]).slice())
        hears()
      }
      void context!.resume()
    })
    for (const track of source.getTracks()) {
      track.addEventListener('ended', lost, listeners)
      track.addEventListener('mute', lost, listeners)
    }
    context.addEventListener('statechange', () => context!.state !== 'running' && lost(), listeners)
  }

  return {
    record,
    stop() {
      release()
      parts.push(mp3.finalize().slice())
      return { filePath: URL.createObjectURL(new Blob(parts, { type: 'audio/mpeg' })), duration: samples / context!.sampleRate * 1000 }
    },
    release,
  }
})
