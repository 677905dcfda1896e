/*
 * Serves the activities in which friends split an amount, as coupons under `/divideticket` and as
 * money for the balance under `/hongbao`. Both sets of routes run through the same helpers and
 * differ in the kind they pass and in the name of the id field. A route reads ids from the form,
 * finds the activity, and either lets the groups module start or fill a group or shapes what it
 * reads into the fields of a page. Nothing is stored here: `launch` and `join` make the changes,
 * and the state of a group is worked out anew for each answer.
 */
import type { SplitActivity, SplitActivityRow } from '@/types/splitting'
import { isRunning, now } from '../../desk/clock'
import { moneyText } from '../../desk/money'
import { pageOf } from '../../desk/paging'
import type { Form } from '../../desk/form'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { drawnWith } from '../goods/posters'
import { memberById, type Account } from '../member/members'
import { activitiesOf, type Activity } from './activities'
import { groupsOf, groupWith, join, lastingGroup, launch, recordOf, stateOf } from './groups'

/**
 * Looks among one kind only, although ids are numbered across both. Id 4 is a hongbao, so asking
 * for it as a coupon is refused just like an id that doesn't exist.
 */
const activityWith = (kind: Activity['kind'], id: number) => activitiesOf(kind).find(activity => activity.id === id) ?? refuse('活动不存在')

/**
 * The times are those of the activity; a group's own, often shorter, time is inside `group_info`.
 * The inviter's fields are left out when no member has that id.
 */
function infoOf(activity: Activity, inviter_id: number, group_id: number, visitor?: Account): SplitActivity {
  const inviter = memberById(inviter_id)
  // A shared link names its group, and that group is shown whatever its state. With 0 the
  // visitor's own forming or completed group is used, so a failed one no longer appears.
  const group = group_id ? groupWith(activity, group_id) : lastingGroup(visitor, activity)
  return {
    money: moneyText(activity.cents), status: isRunning(activity) ? 1 : -1, start_time: activity.start_time, end_time: activity.end_time,
    remark: activity.remark, member_id: visitor?.member_id ?? 0, group_info: group ? recordOf(group) : '',
    ...inviter && { inviter_info: { nickname: inviter.nickname, headimg: inviter.headimg } },
  }
}

/**
 * Without a lasting group `g_status` is 2, the same number as for a failed group, because in both
 * cases the visitor holds nothing in this activity.
 */
function rowOf(activity: Activity, visitor?: Account): SplitActivityRow {
  const { name, image, places, cents, fixed_term, end_time } = activity
  const group = lastingGroup(visitor, activity)
  return {
    name, image, divide_num: places, money: moneyText(cents), validity_type: fixed_term ? 1 : 0, fixed_term, end_time,
    g_status: group ? stateOf(group) : 2,
  }
}

/**
 * Compares the end alone, not the start.
 */
const running = (kind: Activity['kind']) => activitiesOf(kind).filter(({ end_time }) => end_time > now())

/**
 * An empty `status` keeps all groups, while "0" is a non-empty string and so keeps just those
 * still forming. The group's own start and state must come after the spread, since `rowOf` reports
 * the state of the lasting group, which can be another one than this. `end_time` stays that of the
 * activity.
 */
const ownGroups = (kind: Activity['kind'], status: string, member: Account) =>
  groupsOf(member, kind).filter(group => !status || stateOf(group) === Number(status)).map(group => ({
    ...rowOf(group.activity, member), id: group.activity.id, group_id: group.group_id, start_time: group.start_time, g_status: stateOf(group),
    is_look: lastingGroup(member, group.activity) || !isRunning(group.activity) ? 1 as const : 0 as const,
    group_member_list: recordOf(group).member_list.map(({ headimg }) => ({ headimg })),
  }))

// `goods_ids` is a comma-separated text: coupon 2 gives "101,102,105,106", and a coupon for all
// goods gives an empty one.
shop.forAnyone('/divideticket/api/divideticket/info', (form, visitor) => {
  const activity = activityWith('coupon', form.number('coupon_id'))
  const { id, at_least, goods } = activity
  return { ...infoOf(activity, form.number('inviter_id'), form.number('group_id'), visitor), coupon_id: id, is_limit: at_least ? 1 : 0, at_least: moneyText(at_least), goods_ids: goods.join() }
})
shop.forAnyone('/hongbao/api/hongbao/info', (form, visitor) => {
  const activity = activityWith('hongbao', form.number('hongbao_id'))
  return { ...infoOf(activity, form.number('inviter_id'), form.number('group_id'), visitor), hongbao_id: activity.id }
})

// Answers with the id of the new group, which the other routes take as `group_id`.
shop.forMember('/divideticket/api/divideticket/launch', (form, member) => launch(member, activityWith('coupon', form.number('coupon_id'))))
shop.forMember('/hongbao/api/hongbao/launch', (form, member) => launch(member, activityWith('hongbao', form.number('hongbao_id'))))

// The kind goes along so that the id of a hongbao group is refused here as unknown.
shop.forMember('/divideticket/api/divideticket/divideticket', (form, member) => join(member, 'coupon', form.number('group_id')))
shop.forMember('/hongbao/api/hongbao/divide', (form, member) => join(member, 'hongbao', form.number('group_id')))

shop.forAnyone('/divideticket/api/divideticket/lists', (form, visitor) =>
  pageOf(running('coupon').map(activity => ({ ...rowOf(activity, visitor), coupon_id: activity.id })), form))
shop.forAnyone('/hongbao/api/hongbao/lists', (form, visitor) =>
  pageOf(running('hongbao').map(activity => ({ ...rowOf(activity, visitor), hongbao_id: activity.id })), form))

// Newest groups come first, in the order of `groupsOf`. The general `id` is renamed to the field
// that this kind's page reads.
shop.forMember('/divideticket/api/divideticket/launchPage', (form, member) =>
  pageOf(ownGroups('coupon', form.text('status'), member).map(({ id, ...row }) => ({ ...row, coupon_id: id })), form))
shop.forMember('/hongbao/api/hongbao/launchPage', (form, member) =>
  pageOf(ownGroups('hongbao', form.text('status'), member).map(({ id, ...row }) => ({ ...row, hongbao_id: id })), form))

/** `id` is the activity's name in the page's query. */
function posterFor(form: Form<Record<'group_id' | 'inviter_id', unknown>>, activity: Activity, page: string, id: 'cid' | 'hid') {
  // Neither inviter nor group has to exist. Whatever isn't found drops out of the title and of the
  // query, and the poster is still drawn.
  const inviter = memberById(form.number('inviter_id'))
  const group = groupWith(activity, form.number('group_id'))
  return drawnWith(form.host, page, {
    image: `upload/client/point/${activity.kind}.png`,
    title: `${inviter ? `${inviter.nickname} ` : ''}邀你瓜分 ${moneyText(activity.cents)} 元${activity.kind === 'coupon' ? '优惠券' : '红包'}`,
    line: { words: `集齐 ${activity.places} 人，人人有份` },
  }, { [id]: activity.id, ...group && { gid: group.group_id }, ...inviter && { id: inviter.member_id, source_member: inviter.member_id } })
}
shop.forAnyone('/divideticket/api/divideticket/poster', form => posterFor(form, activityWith('coupon', form.number('coupon_id')), '/pages_promotion/divideticket/index', 'cid'))
shop.forAnyone('/hongbao/api/hongbao/poster', form => posterFor(form, activityWith('hongbao', form.number('hongbao_id')), '/pages_tool/hongbao/index', 'hid'))
