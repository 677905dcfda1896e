import { changeMember, getMemberInfo } from '@/common/login/session'
import { ask } from '@/common/ask'
import { onLoad } from '@/shell/page'
import { store } from '@/store/state'

/** The names that the platform sends for users who haven't given it one. */
const NAMELESS = ['', '微信用户']

/** Reads the code with which a login on the phone's platform leads here. A member without a name or picture gets those of the platform. */
export function useAuthorisedProfile(): void {
  onLoad(async ({ code }) => {
    if (!code || !store.token) return
    const [{ data: known }, member] = await Promise.all([ask('/wechat/api/wechat/authcodetoopenid', { code }, 'twice'), getMemberInfo(true)])
    const { nickName: nickname, avatarUrl: headimg } = known?.userinfo ?? {}
    if (member && nickname && NAMELESS.includes(member.nickname ?? '')) void changeMember('/api/member/modifynickname', { nickname })
    if (member && headimg && !member.headimg) void changeMember('/api/member/modifyheadimg', { headimg })
  })
}
