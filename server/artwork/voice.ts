/** Voices that introduce their escorts: a few friendly syllables, the same each time for the same name. */
import { Chance } from './sheet'

const RATE = 11_025

/** The two strongest overtones of each vowel, in hertz. They make a tone sound like a voice. */
const vowels = [[800, 1200], [350, 2100], [400, 800], [500, 1750], [320, 900]] as const

/** As a WAV file. */
export function recordVoice(name: string): Buffer {
  const chance = new Chance(name)
  const pitch = name.startsWith('boy') ? chance.between(105, 150) : chance.between(185, 265)
  const samples: number[] = []
  for (const syllables = Math.round(chance.between(14, 30)); samples.length < syllables * RATE * 0.22;) {
    const [low, high] = chance.pick(vowels)
    const length = Math.round(RATE * chance.between(0.13, 0.26))
    const [from, to] = [pitch * chance.between(0.9, 1.2), pitch * chance.between(0.85, 1.1)]
    const middle = (from + to) / 2
    const parts = Array.from({ length: Math.floor(3000 / middle) }, (_, overtone) => {
      const near = (peak: number, width: number) => Math.exp(-((((overtone + 1) * middle - peak) / width) ** 2))
      return near(low, 160) + 0.5 * near(high, 220) + 0.25 / (overtone + 1)
    })
    let turn = 0
    for (let at = 0; at < length; at++) {
      const share = at / length
      turn += (from + (to - from) * share) / RATE
      const sum = parts.reduce((sum, strength, overtone) => sum + strength * Math.sin(2 * Math.PI * (overtone + 1) * turn), 0)
      samples.push(sum * Math.sin(Math.PI * share) ** 0.6 * 0.3)
    }
    const pause = chance.happens(0.2) ? 0.25 : 0.03
    for (let rest = RATE * pause; rest > 0; rest--) samples.push(0)
  }
  return wav(samples)
}

function wav(samples: number[]): Buffer {
  const file = Buffer.alloc(44 + samples.length * 2)
  file.write('RIFF')
  file.writeUInt32LE(file.length - 8, 4)
  file.write('WAVEfmt ', 8)
  file.writeUInt32LE(16, 16)
  file.writeUInt16LE(1, 20)
  file.writeUInt16LE(1, 22)
  file.writeUInt32LE(RATE, 24)
  file.writeUInt32LE(RATE * 2, 28)
  file.writeUInt16LE(2, 32)
  file.writeUInt16LE(16, 34)
  file.write('data', 36)
  file.writeUInt32LE(samples.length * 2, 40)
  samples.forEach((sample, at) => file.writeInt16LE(Math.round(Math.max(-1, Math.min(1, sample)) * 32_000), 44 + at * 2))
  return file
}
