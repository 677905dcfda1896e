/** Pictures that a member picks and sends. */
import { ShellFailure } from '@/shell/failure'
import { uploadFile } from '@/shell/http'
import { chooseImages } from '@/shell/images'
import { hideLoading, showLoading } from '@/shell/overlays'
import { store } from '@/store/state'
import type { ApiResponse } from '@/types/api'
import type { UploadedFile } from '@/types/upload'
import { config } from './config'
import { formText } from './request'
import { showToast } from './toast'

type UploadFields = Record<string, unknown> & { path: string }

/** Lets the member pick up to `count` pictures and sends them one after the other; `done` gets their paths when all have arrived. */
export async function upload(count: number, fields: UploadFields, done?: (paths: string[]) => void, address = ''): Promise<void> {
  let picked: string[]
  try {
    picked = await chooseImages(count)
  } catch (failure) {
    if (!(failure instanceof ShellFailure && failure.cancelled)) showToast({ title: '上传失败' })
    return
  }
  const form = { token: store.token, app_type: 'app', app_type_name: 'APP', ...fields }
  const paths: string[] = []
  try {
    for (const file of picked) {
      showLoading({ title: '图片上传中' })
      paths.push(await upload_file_server(file, form, fields.path, address))
    }
  } catch (failure) {
    return showToast({ title: String(failure) })
  }
  showToast({ title: '上传成功' })
  done?.(paths)
}

/** Sends one picked file; promises its path on the server, or fails with a text for the member. */
export async function upload_file_server(filePath: string, fields: Record<string, unknown>, path: string, address = ''): Promise<string> {
  try {
    const { statusCode, data } = await uploadFile({
      url: config.baseUrl + (address || `/api/upload/${path}`),
      filePath,
      name: 'file',
      formData: Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, formText(value)])),
    })
    const reply = read(data)
    if (reply && reply.code >= 0 && reply.data?.pic_path) return reply.data.pic_path
    return await Promise.reject(reply?.message || (statusCode === 200 ? '上传错误' : '服务器发生错误'))
  } catch (failure) {
    return await Promise.reject(failure instanceof ShellFailure ? failure.errMsg : failure)
  } finally {
    hideLoading()
  }
}

function read(text: unknown): ApiResponse<UploadedFile> | undefined {
  try {
    return JSON.parse(String(text)) as ApiResponse<UploadedFile>
  } catch {
    return undefined
  }
}
