/** Messages in the chat room from before the shop opened. Agents write HTML. */
import { messageKind, type ServiceDialogItem, type MessageKind } from '@/types/servicer'

const { text, goods, order, image } = messageKind

type Row = [kind: MessageKind, content: string | number]

const talk: { member: Row[], agent: Row[] }[] = [
  { member: [[text, '<p>你好，想买个耳机晚上打游戏用</p>']], agent: [[text, '<p>您好，我是客服小夏，很高兴为您服务～</p>'], [text, '<p>晚上用的话，推荐这一款，麦克风带降噪，不会吵到家里人：</p>']] },
  { member: [], agent: [[goods, 1011]] },
  { member: [[text, '<p>戴眼镜会不会夹头</p>']], agent: [[text, '<p>不会的。耳罩是<strong>记忆棉</strong>，眼镜腿的位置特意做软了，不少戴眼镜的朋友都说舒服。</p>']] },
  { member: [[text, '<p>有几种颜色呀</p>']], agent: [[text, '<p>现在有两种：</p><ul><li>珊瑚白</li><li>曜石黑（加 10 元）</li></ul>'], [image, 'upload/goods/headset-black-750x500.jpg']] },
  { member: [[text, '<p>黑的好看，我再想想[emjoy_smile]</p>']], agent: [[text, '<p>好的，不着急，库存还很多 [emjoy_rose]</p>']] },
  { member: [[text, '<p>另外我上次的订单什么时候能到？</p>'], [order, 116]], agent: [[text, '<p>帮您看了一下，包裹已经发出，一般 2 到 3 天送到。在<a href="/pages_tool/order/list">我的订单</a>里可以看到物流。</p>']] },
  { member: [[text, '<p>好的谢谢</p>']], agent: [[text, '<p>不客气，祝您生活愉快！还有问题随时找我们。</p>']] },
]

/** `content` is HTML, a path, or the number of a SKU or order. */
export function itemOf(byMember: boolean, content_type: MessageKind, content: string | number): ServiceDialogItem {
  const words = content_type === text || content_type === image ? String(content) : ''
  return {
    content_type, type: byMember ? 0 : 1, consumer_say: byMember ? words : '', servicer_say: byMember ? '' : words,
    goods_sku_id: content_type === goods ? Number(content) : 0, order_id: content_type === order ? Number(content) : 0,
  }
}

export const earlierRoom = (): ServiceDialogItem[] => talk.flatMap(({ member, agent }) =>
  [...member.map(row => itemOf(true, ...row)), ...agent.map(row => itemOf(false, ...row))])
