/** `data` of every accepted upload. */
export interface UploadedFile {
  pic_path: string
}
