import { bindInviter, memberByMobile, recordOf } from './members'
import { refuse } from '../../desk/refusal'
import { LOGIN_ENDED, shop } from '../../desk/shop'

// A disabled member gets his record too: its `status` tells the client to log him out.
shop.forAnyone('/api/member/info', (_, visitor) => recordOf(visitor ?? refuse('请先登录', LOGIN_ENDED)))

shop.forMember('/api/Member/alterShareRelation', (form, member) => bindInviter(member, form.number('share_member')))

shop.forAnyone('/api/member/checkmobile', form => {
  if (memberByMobile(form.text('mobile'))) refuse('该手机号已被注册')
})

shop.forMember('/api/member/modifynickname', (form, member) => {
  member.nickname = form.text('nickname').trim() || refuse('昵称不能为空')
})

shop.forMember('/api/member/modifyheadimg', (form, member) => {
  member.headimg = form.text('headimg')
})
