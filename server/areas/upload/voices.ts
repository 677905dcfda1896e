/** Escorts' recordings of their voices. */
import type { UploadedVoice } from '@/types/upload'
import { refuse } from '../../desk/refusal'
import { keep, pictureAt } from './pictures'

/** Phones record mp3. */
export function keepVoice(bytes: Buffer): UploadedVoice {
  const duration = mp3Length(bytes) || refuse('请上传 mp3 录音')
  return { path: keep('voice', 'mp3', { type: 'audio/mpeg', bytes }), duration }
}

/** The length of a recording in whole seconds. */
export function secondsOf(path: string): number {
  const bytes = path && pictureAt(path).bytes
  if (!(bytes instanceof Buffer)) return 0
  return Math.ceil((path.endsWith('.mp3') ? mp3Length(bytes) : wavLength(bytes)) / 1000)
}

const wavLength = (bytes: Buffer) => (bytes.length - 44) / bytes.readUInt32LE(28) * 1000

const RATES = [44_100, 48_000, 32_000]
/** Bit rates in kbit/s, by their number in an mp3 frame. The first version numbers them differently from the later ones. */
const BIT_RATES = {
  first: [0, 32, 40, 48, 56, 64, 80, 96, 112, 128, 160, 192, 224, 256, 320],
  later: [0, 8, 16, 24, 32, 40, 48, 56, 64, 80, 96, 112, 128, 144, 160],
}

/** The length in milliseconds, added up from the frames; 0 for a file that is no mp3. */
function mp3Length(bytes: Buffer): number {
  let length = 0
  for (let at = 0; at + 4 <= bytes.length;) {
    const head = bytes.readUInt32BE(at)
    const version = head >>> 19 & 3
    const bitRate = BIT_RATES[version === 3 ? 'first' : 'later'][head >>> 12 & 15]
    const rate = RATES[head >>> 10 & 3]! / ({ 3: 1, 2: 2, 0: 4 }[version] ?? NaN)
    if (head >>> 21 !== 0x7ff || (head >>> 17 & 3) !== 1 || !bitRate || !rate) break
    const samples = version === 3 ? 1152 : 576
    length += samples / rate * 1000
    at += Math.floor(samples * bitRate * 125 / rate) + (head >>> 9 & 1)
  }
  return Math.round(length)
}
