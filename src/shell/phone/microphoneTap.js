/** Runs in the browser's audio thread and hands the microphone's sound to the page in pieces of some 20 ms. */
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
