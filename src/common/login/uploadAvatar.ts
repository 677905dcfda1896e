import { readFileBase64 } from '@/shell/phone/album'
import type { ApiResponse } from '@/types/api'
import type { UploadedFile } from '@/types/upload'
import { pullImage, uploadBase64 } from '../upload'
import { showToast } from '../toast'

/** Uploads a picked picture, and promises its path at the shop. Undefined when that has failed; the member has then been told why. */
export const uploadAvatar = (avatarUrl: string | undefined) => new Promise<string | undefined>(resolve => {
  const refuse = (title: string) => {
    showToast({ title })
    resolve(undefined)
  }
  if (!avatarUrl) return refuse('未获取到头像，请重试')
  const listener = (complaint: string) => ({
    success: ({ code, message, data }: ApiResponse<UploadedFile>) => code === 0 ? resolve(data.pic_path) : refuse(message || complaint),
    fail: () => refuse(complaint),
  })
  if (/^https?:\/\//i.test(avatarUrl)) return pullImage({ path: avatarUrl, ...listener('头像拉取失败') })
  readFileBase64(avatarUrl).then(
    base64 => uploadBase64({ base64: `data:image/jpeg;base64,${base64}`, ...listener('头像上传失败') }),
    failure => {
      console.warn('[login] the avatar could not be read:', failure instanceof Error ? failure.message : '')
      refuse('读取头像失败')
    },
  )
})
