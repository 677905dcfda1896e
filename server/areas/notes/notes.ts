/** The shop's notes about its goods, with their readers and likes. */
import type { NoteGroup, NoteRecord, StoreNote } from '@/types/notes'
import { morning } from '../../desk/clock'
import { remember } from '../../desk/memory'
import { moneyText } from '../../desk/money'
import { storyHtml } from '../../desk/story'
import { goodsById } from '../goods/catalogue'
import type { Account } from '../member/members'

interface Writing extends Partial<Pick<StoreNote, 'is_show_release_time' | 'is_show_read_num' | 'is_show_dianzan_num' | 'status'>> {
  title: string
  abstract: string
  /** Names of pictures. */
  covers: string[]
  highlights?: string[]
  goods?: number[]
  story: string[]
}

const picture = (name: string) => `upload/goods/${name}.jpg`

const writings: Record<string, Writing[]> = {
  好物开箱: [
    {
      title: '戴了三周夜航 N1，说说它的好与不好', abstract: '轻是真的轻，麦克风比想象中清楚；夏天会有点闷。', covers: ['headset-black-750x420'],
      highlights: ['轻到忘记戴着', '40 小时续航', '麦克风可拆'], goods: [101],
      story: [
        '先说结论：如果你每天戴耳机超过三小时，它值得。', picture('headset-black-750x500'), '# 好的地方', '268 克，戴一晚头顶不疼。听声辨位很准，左后方的脚步一下就能分出来。',
        picture('headset-white-750x900'), '# 不那么好的地方', '蛋白皮在夏天会闷，建议再买一副透气耳罩。指示灯偏亮，睡前记得关。',
        '<blockquote>适合：夜里开黑、怕吵到家人、在意麦克风音质的人。</blockquote>',
      ],
    },
    {
      title: '晚安熊洗了五次之后', abstract: '毛没有打结，肚子还是软的。附上正确的清洗方法。', covers: ['plush-bear-400x400', 'plush-bear', 'plush-cat'],
      highlights: ['可机洗', '孩子可以咬'], goods: [103], story: ['装进洗衣袋，轻柔模式，30 度，平铺晾干。就这么简单。', picture('plush-bear-750x600')],
    },
    {
      title: '一双鞋，四座城市，二十万步', abstract: '云步老爹鞋的真实磨损图。', covers: ['sneakers-white', 'sneakers-black'], goods: [142], is_show_read_num: 0,
      story: ['后跟磨掉两毫米，鞋面没有开胶。', picture('sneakers-white-750x500')],
    },
    {
      title: '云阶 87 用满半年：轴体、键帽、声音、手感、灯光和续航都聊一遍，顺便说说室友为什么再也没有在半夜敲过我的门', abstract: '声音闷而不哑，键帽厚实不打油，包装里还有一把拔轴器和三颗备用轴，新手也能在十分钟内换好自己喜欢的手感。',
      covers: ['keyboard-mint', 'keyboard-pink', 'keyboard-400x400', 'mousepad'], highlights: ['热插拔', '三模连接', 'PBT 五面热升华键帽', '4000 mAh', '静音红轴可选', '送拔轴器'], goods: [102],
      story: ['每天八小时，空格键还和新的一样。', picture('keyboard-mint-750x500')],
    },
    { title: '还没写完的草稿', abstract: '', covers: ['lamp'], goods: [152], status: 0, story: ['……'] },
    { title: '一杯好茶的时间', abstract: '没有配套商品，只是想请你坐下来。', covers: ['tea-green-750x420'], is_show_release_time: 0, is_show_dianzan_num: 0, story: ['水温八十度，茶叶三克，等一分半。'] },
    { title: '掌机出差装什么包', abstract: '有独立夹层，过安检不用翻。', covers: ['backpack-black-750x420'], highlights: ['独立夹层'], goods: [144], story: ['电脑、掌机、充电器、一件外套，都装得下。'] },
  ],
  掌柜说: [
    {
      title: '开黑必备零食，掌柜亲测不脏手', abstract: '四样小东西，陪你打到决胜局。', covers: ['nuts', 'drink', 'cookies'], goods: [104, 122, 123],
      story: ['手上有油，屏幕遭殃。我们把店里的零食都试了一遍，选出三样吃完不用擦手的。', picture('nuts-750x420'), '坚果一袋刚好一局，气泡水没有糖，曲奇掉渣少，可以一口一个。'],
    },
    {
      title: '为什么我们不卖游戏账号', abstract: '常有人问，今天一次说清楚。', covers: ['shield-750x420'], story: ['账号随时可能被原主人找回，我们没法保证它一直是你的。不能保证的，就不卖。'],
    },
  ],
  门店日常: [],
}

/** Newer notes have higher ids. */
const notes = Object.values(writings).flatMap((entries, group) => entries.map(writing => ({ group: group + 1, writing })))
  .map((note, index, { length }) => ({ ...note, id: length - index }))

const memory = remember(() => ({ readers: {} as Record<number, number>, likes: [{ member_id: 1001, note_id: 8 }] }))

export const groups = Object.keys(writings).map((group_name, index): NoteGroup => ({ group_id: index + 1, group_name }))

const isLike = (note_id: number, member: Account | undefined) => (like: typeof memory.likes[number]) =>
  like.note_id === note_id && like.member_id === member?.member_id

export const likes = (note_id: number, member: Account | undefined) => memory.likes.some(isLike(note_id, member))

/** Sets or removes a like. The same request again changes nothing, and gets the same answer. */
export function setLike(note_id: number, member: Account, liked: boolean): number {
  memory.likes = memory.likes.filter(like => !isLike(note_id, member)(like))
  if (liked) memory.likes.push({ member_id: member.member_id, note_id })
  return 1
}

const summaryOf = ({ id, group, writing }: typeof notes[number], visitor: Account | undefined): StoreNote => ({
  note_id: id, note_title: writing.title, note_type: group === 2 ? 'shop_said' : 'goods_item', note_abstract: writing.abstract,
  cover_type: writing.covers.length > 1 ? 1 : 0, cover_img: writing.covers.map(picture).join(), goods_highlights: (writing.highlights ?? []).join(),
  create_time: morning((notes.length - id) * 4 + 2), upload_time: 0,
  is_show_release_time: writing.is_show_release_time ?? 1,
  is_show_read_num: writing.is_show_read_num ?? 1, initial_read_num: 230 * id, read_num: memory.readers[id] ?? 0,
  is_show_dianzan_num: writing.is_show_dianzan_num ?? 1, initial_dianzan_num: 9 * id,
  dianzan_num: memory.likes.filter(like => like.note_id === id).length,
  is_dianzan: likes(id, visitor) ? 1 : 0, status: writing.status ?? 1,
})

export const allNotes = (visitor?: Account) => notes.map(note => summaryOf(note, visitor))

/** All but drafts. */
export const publishedNotes = (visitor?: Account) => allNotes(visitor).filter(({ status }) => status)

export const notesIn = (group_id: number, visitor?: Account) =>
  notes.filter(({ group, writing }) => group === group_id && writing.status !== 0).map(note => summaryOf(note, visitor))

export function read(note_id: number, visitor?: Account): NoteRecord {
  const note = notes.find(({ id }) => id === note_id)!
  memory.readers[note_id] = (memory.readers[note_id] ?? 0) + 1
  const goods_list = (note.writing.goods ?? []).map(id => goodsById(id)!)
    .map(({ goods_id, goods_name, images, skus }) => ({ goods_id, goods_name, goods_image: images.join(), price: moneyText(skus[0]!.cents) }))
  return { ...summaryOf(note, visitor), note_content: storyHtml(...note.writing.story), goods_list }
}
