import type { UploadedFile } from '@/types/upload'
import type { Form } from '../../desk/form'
import { keepPicture } from './pictures'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { keepVoice } from './voices'

const keepFile = async (form: Form<{ file: string }>): Promise<UploadedFile> => ({ pic_path: keepPicture(await form.file('file') ?? refuse('请选择图片')) })

for (const path of ['/api/upload/headimg', '/api/upload/evaluateimg', '/api/upload/chatimg', '/servicer/api/chat/chatimg'] as const) {
  shop.forAnyone(path, keepFile)
}

shop.forAnyone('/api/upload/voice', async form => keepVoice(await form.file('file') ?? refuse('请先录音')))

shop.forAnyone('/api/upload/headimgBase64', (form): UploadedFile =>
  ({ pic_path: keepPicture(Buffer.from(form.text('images').replace(/^data:[^,]*,/, ''), 'base64')) }))

/** Takes an address over without fetching it. So only the shop's own pictures are accepted. */
shop.forAnyone('/api/upload/headimgPull', (form): UploadedFile => {
  const address = URL.canParse(form.text('path')) ? new URL(form.text('path')) : undefined
  if (address?.host !== form.host || !address.pathname.startsWith('/upload/')) refuse('头像拉取失败')
  return { pic_path: address.pathname.slice(1) }
})
