/** The names, identity numbers and photos by which escorts have proved who they are. No endpoint returns them. */
import { remember } from '../../desk/memory'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { dropPicture } from '../upload/pictures'
import type { Account } from './members'

interface Identity { name: string, number: string, photos: string[] }

const files = remember(() => ({ identities: new Map<number, Identity>() }))

shop.forMember('/api/member/memberAuth', (form, member) => {
  const [name, number] = [form.text('auth_card_name').trim(), form.text('auth_card_no')]
  const photos = [form.text('auth_card_front'), form.text('auth_card_back')]
  if (!name) refuse('请输入真实姓名')
  if (!/^[1-9]\d{16}[\dX]$/.test(number)) refuse('身份证号码格式不正确')
  if (photos.includes('')) refuse('请上传身份证照片')
  if (member.is_auth) {
    const known = files.identities.get(member.member_id)
    return known?.name === name && known.number === number ? undefined : refuse('您已完成实名认证，不能更换身份信息')
  }
  files.identities.set(member.member_id, { name, number, photos })
  member.is_auth = 1
})

export function forgetIdentity({ member_id }: Account) {
  files.identities.get(member_id)?.photos.forEach(dropPicture)
  files.identities.delete(member_id)
}
