/** Reads bar and QR codes with the phone's camera, where its browser knows how to. */
import { ShellFailure } from '../failure'
import { scriptable } from '../scriptable'

interface Detector {
  detect: (picture: HTMLVideoElement) => Promise<{ rawValue: string }[]>
}

declare global {
  var BarcodeDetector: (new () => Detector) & { getSupportedFormats: () => Promise<string[]> } | undefined
}

export const canScan = scriptable('canScan', async (): Promise<boolean> => {
  // Some browsers have a `BarcodeDetector` that can't read any format.
  const formats = await globalThis.BarcodeDetector?.getSupportedFormats().catch(() => [])
  return Boolean(formats?.length && navigator.mediaDevices)
})

/** Shows the camera's picture until there is a code in it. It fails when the camera can't be used. */
export const scanCode = scriptable('scanCode', async (screen: HTMLVideoElement, signal: AbortSignal): Promise<string> => {
  const camera = await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment' } })
  try {
    const detector = new BarcodeDetector!()
    if (!signal.aborted) {
      screen.srcObject = camera
      await screen.play()
    }
    while (!signal.aborted) {
      const [code] = await detector.detect(screen).catch(() => [])
      if (code?.rawValue && !signal.aborted) return code.rawValue
      await new Promise(resolve => setTimeout(resolve, 100))
    }
    throw new ShellFailure('scanCode:fail cancel', { cancelled: true })
  } finally {
    camera.getTracks().forEach(track => track.stop())
  }
})
