/*
 * Lets a member list, read, add, edit and delete their addresses and choose the default one.
 * Handlers that take an address id look it up only among the records that ownOf yields for the
 * member. Add and edit both go through `read`, which checks the form and builds a record that
 * isn't a default; makeDefault is called separately for an address that is already in the book.
 */
import { newId } from '../../desk/clock'
import type { Form } from '../../desk/form'
import { pageOf } from '../../desk/paging'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import type { MemberAddress } from '@/types/address'
import type { Asked } from '@/types/endpoints'
import { ownOf, type Account } from '../member/members'
import { stores } from '../store/stores'
import { addressesOf, book, makeDefault, reaches, type KnownAddress } from './addresses'

shop.forMember('/api/memberaddress/page', (form, member) => {
  const store = stores.find(({ store_id }) => store_id === form.number('store_id'))
  // Any type but 2 is treated as 1, here and in `read`.
  const list = addressesOf(member, form.number('type') === 2 ? 2 : 1)
  // The member_id is taken off before the addresses go out. The notice is put on a copy, and only
  // if the store was found, so the book never holds it.
  return pageOf(list.map(({ member_id: _, ...address }): MemberAddress =>
    store && address.type === 2 && !reaches(store, address) ? { ...address, local_data: '超出配送范围' } : address), form)
})

shop.forMember('/api/memberaddress/info', (form, member) => ownOf(member, book.addresses).find(({ id }) => id === form.number('id')) ?? null)

shop.forMember('/api/memberaddress/setdefault', (form, member) => {
  const address = form.pick('id', ownOf(member, book.addresses))
  makeDefault(address)
  return address.id
})

shop.forMember('/api/memberaddress/delete', (form, member) => {
  const address = form.pick('id', ownOf(member, book.addresses))
  book.addresses = book.addresses.filter(other => other !== address)
})

function read(form: Form<Asked<'/api/memberaddress/add'>>, { member_id }: Account): Omit<KnownAddress, 'id'> {
  // A district of 0 becomes an empty text, as a district is optional, whereas a city of 0 is
  // refused below.
  const address: Omit<KnownAddress, 'id'> = {
    member_id, name: form.text('name').trim(), mobile: form.text('mobile'), telephone: form.text('telephone'),
    province_id: form.number('province_id'), city_id: form.number('city_id'), district_id: form.number('district_id') || '', community_id: 0,
    address: form.text('address').trim(), full_address: form.text('full_address'), latitude: form.number('latitude'), longitude: form.number('longitude'),
    is_default: 0, type: form.number('type') === 2 ? 2 : 1,
  }
  if (!address.name || !address.address || !address.city_id) refuse('请填写完整的收货信息')
  if (!/^1\d{10}$/.test(address.mobile)) refuse('请输入正确的手机号')
  return address
}

shop.forMember('/api/memberaddress/add', (form, member) => {
  const address = { id: newId(), ...read(form, member) }
  book.addresses.push(address)
  // The new address is already in the book, so a count of 1 means that it's the first of its type,
  // which becomes the default unasked.
  if (form.number('is_default') || addressesOf(member, address.type).length === 1) makeDefault(address)
  return address.id
})

shop.forMember('/api/memberaddress/edit', (form, member) => {
  const address = form.pick('id', ownOf(member, book.addresses))
  // `read` sets is_default to 0. The last argument is evaluated before anything is assigned, so it
  // puts back the old flag; without it, each edit would end the address's time as the default.
  Object.assign(address, read(form, member), { is_default: address.is_default })
  if (form.number('is_default')) makeDefault(address)
  return address.id
})
