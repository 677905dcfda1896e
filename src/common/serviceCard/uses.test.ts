import { expect, test } from 'vitest'
import type { MemberServiceCard, ServiceCardItem } from '@/types/serviceCard'
import { readAnswer } from '../values/reading'
import { isUsable, usesLeft } from './uses'

const card = { card_type: 'oncecard', status: 1, total_num: 10, total_use_num: 4 } as MemberServiceCard
const item = { num: 3, use_num: 1, goods_class: 4 } as ServiceCardItem

test.each<[what: string, Partial<MemberServiceCard>, Partial<ServiceCardItem>, left: number, usable: boolean]>([
  ['an item with its own number of uses', {}, {}, 2, true],
  ['one that is used up', {}, { use_num: 3 }, 0, false],
  ['one without a number on a card by time', { card_type: 'timecard', total_num: 0 }, { num: 0, use_num: 5 }, Infinity, true],
  ['one that shares the card\'s number', { card_type: 'commoncard' }, { num: 0, use_num: 4 }, 6, true],
  ['the same when nothing is left', { card_type: 'commoncard', total_use_num: 10 }, { num: 0 }, 0, true],
  ['numbers that come as texts', { status: '1' as never, total_num: '10' as never }, { num: '3' as never, use_num: '1' as never, goods_class: '4' as never }, 2, true],
  ['a card that is over', { status: 0 }, {}, 2, false],
  ['goods that are neither sent nor done in a store', {}, { goods_class: 2 }, 2, false],
])('%s', (_, otherCard, otherItem, left, usable) => {
  const [ofCard, ofItem] = readAnswer([{ ...card, ...otherCard }, { ...item, ...otherItem }] as const)
  expect([usesLeft(ofCard, ofItem), isUsable(ofCard, ofItem)]).toEqual([left, usable])
})
