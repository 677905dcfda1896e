import { usableCoupons } from '../coupon/coupons'
import { bindInviter, memberByMobile, memberByName, recordOf } from './members'
import { refuse } from '../../desk/refusal'
import { LOGIN_ENDED, shop } from '../../desk/shop'

// Disabled members get their record too: its `status` tells the client to log them out.
shop.forAnyone('/api/member/info', (_, visitor = refuse('请先登录', LOGIN_ENDED)) => ({ ...recordOf(visitor), coupon_num: usableCoupons(visitor) }))

shop.forMember('/api/member/membereqrcode', (_, { member_code }) =>
  ({ member_code, bar_code: `upload/barcode/${member_code}.png`, data: { path: `upload/code/${member_code}.png` } }))

shop.forMember('/api/Member/alterShareRelation', (form, member) => bindInviter(member, form.number('share_member')))

shop.forAnyone('/api/member/checkmobile', form => {
  if (memberByMobile(form.text('mobile'))) refuse('该手机号已被注册')
})

shop.forMember('/api/member/modifyusername', (form, member) => {
  const username = form.text('username').trim() || refuse('用户名不能为空')
  if (member.is_edit_username !== 1) refuse('用户名仅可修改一次')
  if (memberByName(username)) refuse('该用户名已存在')
  Object.assign(member, { username, is_edit_username: 0 })
})

shop.forMember('/api/member/modifynickname', (form, member) => {
  member.nickname = form.text('nickname').trim() || refuse('昵称不能为空')
})

shop.forMember('/api/member/modifyrealname', (form, member) => {
  member.realname = form.text('realname').trim() || refuse('真实姓名不能为空')
})

shop.forMember('/api/member/modifyheadimg', (form, member) => {
  member.headimg = form.text('headimg')
})

const sexes = [0, 1, 2] as const

shop.forMember('/api/member/modifysex', (form, member) => {
  member.sex = sexes[form.number('sex')] ?? refuse('请选择性别')
})

shop.forMember('/api/member/modifybirthday', (form, member) => {
  member.birthday = form.number('birthday') || refuse('请选择生日')
})

shop.forMember('/api/member/modifyaddress', (form, member) => {
  const [full_address, address] = [form.text('full_address'), form.text('address').trim()]
  if (!full_address || !address) refuse('请填写完整的地址')
  const [province_id, city_id, district_id] = [form.number('province_id'), form.number('city_id'), form.number('district_id')]
  Object.assign(member, { province_id, city_id, district_id, full_address, address })
})
