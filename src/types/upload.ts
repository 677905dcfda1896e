/** `data` of every accepted upload. */
export interface UploadedFile {
  pic_path: string
}

/** `data` of an accepted recording. */
export interface UploadedVoice {
  /** A path or a whole address. */
  path: string
  /** Milliseconds. */
  duration?: number | string
}

/** The file itself travels as the part `file`. */
interface UploadEndpoint {
  asked: { file: string }
  answer: UploadedFile
}

export interface UploadEndpoints {
  '/api/upload/headimg': UploadEndpoint
  '/api/upload/evaluateimg': UploadEndpoint
  '/api/upload/chatimg': UploadEndpoint
  '/api/upload/voice': { asked: { file: string }, answer: UploadedVoice }
  '/servicer/api/chat/chatimg': UploadEndpoint
  '/api/upload/headimgBase64': { asked: { images: string }, answer: UploadedFile }
  '/api/upload/headimgPull': { asked: { path: string }, answer: UploadedFile }
}
