/**
 * Checks that the person before the phone is the one they claim to be. An app that shows the client, and can do so, adds `faceCheck`
 * to the object `tavrinPhone` on its page. The service behind it decides: nothing in the client can say that somebody has passed.
 */
export interface FaceCheck {
  /** Data about this device for the service; empty where the device can't check faces. */
  getMetaInfo: () => Promise<string>
  /** Begins a check; without a `certifyId` there is none. */
  getCertifyId: (person: { realName: string, idCard: string, metaInfo: string }) => Promise<{ certifyId?: string }>
  /** Checks the person's face. It fails with an `errMsg`, also when they give up. */
  verify: (request: { certifyId: string, progressBarColor: string }) => Promise<unknown>
  /** "SUCCESS" when the face was that of the person. */
  getAuthResult: (certifyId: string) => Promise<{ authState?: string }>
}

declare global {
  interface TavrinPhone { faceCheck?: FaceCheck }
}

export const phoneFaceCheck = () => globalThis.tavrinPhone?.faceCheck
