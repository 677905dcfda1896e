/** Members who want to work as escorts. */
import { control } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { auditors } from '../user/auditors'

/** The reason why the next applications are refused; empty accepts them at once. */
const answer = remember(() => ({ refusal: '' }))

shop.forMember('/api/member/applyDailian', (form, member) => {
  if (member.member_type === 1) refuse('您的申请已通过，无需重复提交')
  form.pick('uid', auditors)
  if (['realname', 'mobile', 'game', 'game_account'].some(field => !form.text(field as 'game').trim())) refuse('请完善申请资料')
  if (answer.refusal) refuse(answer.refusal)
  member.member_type = 1
})

control('escort/applications', 'Refuses the next members who apply to be escorts, for this reason; without one they are accepted at once.',
  { reason: '资料不完整，请补充段位截图' }, ({ reason }) => void (answer.refusal = reason))
