/**
 * Whether the person before the phone is the one he says he is. Whoever shows the client in an app that can tell adds `faceCheck`
 * to the object `tavrinPhone` on its page. The service behind it decides: nothing in the client can say that somebody has passed.
 */
export interface FaceCheck {
  /** What the service wants to know of this device; empty where it can't look at faces. */
  getMetaInfo: () => Promise<string>
  /** Begins a check; without a `certifyId` there is none. */
  getCertifyId: (person: { realName: string, idCard: string, metaInfo: string }) => Promise<{ certifyId?: string }>
  /** Looks at his face. It fails with an `errMsg`, also when he gives up. */
  verify: (request: { certifyId: string, progressBarColor: string }) => Promise<unknown>
  /** "SUCCESS" when the face was that of the person. */
  getAuthResult: (certifyId: string) => Promise<{ authState?: string }>
}

declare global {
  interface TavrinPhone { faceCheck?: FaceCheck }
}

export const phoneFaceCheck = () => globalThis.tavrinPhone?.faceCheck
