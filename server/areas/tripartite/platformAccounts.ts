/** Accounts on the phone's platform, and the members to whom they belong. */
import type { LoginReply } from '@/types/login'
import type { Form } from '../../desk/form'
import { addMember, bindInviter, logIn, memberById, memberByMobile, type Account } from '../member/members'
import { remember } from '../../desk/memory'
import { refuse } from '../../desk/refusal'

const platform = remember(() => ({ members: new Map<string, number>() }))

export const memberOfPlatform = (form: Form) => memberById(platform.members.get(form.text('weapp_openid')) ?? 0)

/** Logs in the member with this mobile number, and binds the platform account to them. Without such a member, a new one joins. */
export function logInByMobile(form: Form, mobile: string): LoginReply {
  const known = memberByMobile(mobile)
  if (!known) return registerFromPlatform(form, mobile)
  bindPlatform(form, known)
  return { token: logIn(known), is_register: 0 }
}

export function registerFromPlatform(form: Form, mobile: string): LoginReply {
  const account = addMember({
    mobile,
    ...form.text('nickName') && { nickname: form.text('nickName') },
    headimg: form.text('headimg') || form.text('avatarUrl'),
  })
  bindPlatform(form, account)
  if (form.number('source_member')) bindInviter(account, form.number('source_member'))
  return { token: logIn(account), is_register: 1 }
}

/**
 * The phone number in the platform's credentials. The real platform encrypts it for the shop; here `encryptedData`
 * holds the base64 of {"phoneNumber": "..."}.
 */
export function platformNumber(form: Form): string {
  try {
    const { phoneNumber } = JSON.parse(Buffer.from(form.text('encryptedData'), 'base64').toString()) as { phoneNumber?: unknown }
    if (typeof phoneNumber === 'string' && /^1\d{10}$/.test(phoneNumber)) return phoneNumber
  } catch { /* No credentials of the platform. */ }
  return refuse('获取手机号失败')
}

function bindPlatform(form: Form, account: Account) {
  if (form.text('weapp_openid')) platform.members.set(form.text('weapp_openid'), account.member_id)
}

/** Frees the platform accounts of a member, so that new members can join with them. */
export function unbindPlatform({ member_id }: Account) {
  for (const [account, id] of platform.members) if (id === member_id) platform.members.delete(account)
}
