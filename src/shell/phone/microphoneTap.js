/** Runs beside the page, where the sound passes by, and hands it on in pieces of some 20 ms. */
class MicrophoneTap extends AudioWorkletProcessor {
  piece = new Float32Array(1024)
  filled = 0

  process([[samples]]) {
    if (!samples) return true
    this.piece.set(samples, this.filled)
    this.filled += samples.length
    if (this.filled === this.piece.length) {
      this.port.postMessage(this.piece)
      this.filled = 0
    }
    return true
  }
}
registerProcessor('microphone-tap', MicrophoneTap)
