/** Messages from before the shop opened. */
import type { ImMessage } from '@/types/messaging'
import { now } from '../../desk/clock'

const [service, user, escort, escort2] = [0, 1001, 1002, 1003]

/** Written by the two in turn. */
const firstEvening = [
  '你好，看到你的主页，峰境传说能带到哪个段位？', '你好呀～我自己是星耀二，带到星耀没问题的',
  '我现在钻石二，卡了快两个赛季了', '理解！钻石这里最容易遇到各玩各的。你平时打什么位置？',
  '打野和中路都可以，不太会辅助', '那正好，我辅助，你放心往前冲，我跟着你',
  '需要连麦吗', '连麦会顺很多，不方便说话的话我打字报点也可以',
  '可以连的，就是我有点菜，别嫌弃', '不会的，我脾气很好，输了也不甩锅',
  '哈哈那就放心了', '你一般什么时候在线？我先看看时间',
  '工作日八点半以后，周末下午都行', '好，那周五晚上八点半我给你留着',
  '行，我先去下单', '收到订单啦，周五见～',
  '周五可能要加班到九点，会不会太晚？', '没事的，我到十一点都在，你忙完叫我',
  '太好了，谢谢', '不客气，记得先吃晚饭',
  '忙完了！现在上线', '来啦，房间号 8843，进来我们先打一局匹配热热手',
  '这个英雄的连招我总是放不出来，是不是先手顺序不对？', '对，先二技能减速，再一技能贴脸，最后留大招收尾。大招别急着交，等他闪现没了再用，基本跑不掉',
  '试了一下真的可以！', '看吧，你手感其实不差的，就是缺一点耐心',
  '今晚赢了五局，太爽了', '段位图记得截一下，下次我们冲星耀',
  '一定一定', '早点休息，晚安～',
]

const talk = (one: number, other: number, begun: number, texts: string[]) => texts.map((content, i) => (
  { minutes: begun - i * 3 - Math.floor(i / 8) * 400, from: i % 2 ? other : one, to: i % 2 ? one : other, content, read: true }
))

export const earlierTalk = (): (Omit<ImMessage, 'message_id'> & { read: boolean })[] => [
  ...talk(user, escort, 6 * 1440, firstEvening),
  { minutes: 3000, from: escort2, to: user, content: '谢谢老板的五星好评！下次一起冲分', read: true },
  { minutes: 190, from: user, to: escort, content: '今晚有空吗？想打两局峰境传说', read: true },
  { minutes: 186, from: escort, to: user, content: '有呀，八点以后都在', read: true },
  { minutes: 95, from: service, to: user, content: '您好，您咨询的数码外设券已经到账，有效期 30 天。', read: true },
  { minutes: 12, from: escort, to: user, content: '我上线啦，开好房间等你～', read: false },
].map(({ minutes, from, to, content, read }) => (
  { from_member_id: from, to_member_id: to, content, content_type: 0, create_time: now() - minutes * 60, read }
))
