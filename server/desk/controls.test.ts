import { describe, expect, it } from 'vitest'
import { openTestShop } from './testShop'

const shop = await openTestShop()

const status = () => shop.post('/api/site/status')
const path = '/api/site/status'

describe('an ordered fault', () => {
  it('refuses as many requests as ordered', async () => {
    await shop.dev('refuse', { path, code: -7, message: '人太多了', times: 2 })
    expect(await shop.post('/api/site/shopcontact')).toMatchObject({ code: 0 })
    expect([await status(), await status(), await status()]).toMatchObject([{ code: -7, message: '人太多了' }, { code: -7 }, { code: 0 }])
  })

  it.each([
    ['status 500', 500, ''],
    ['html page', 200, '<!doctype html>'],
  ])('answers with "%s"', async (how, code, text) => {
    await shop.dev('break', { path: '/api/*', how })
    const response = await fetch(shop.address + path)
    expect(response.status).toBe(code)
    expect(await response.text()).toContain(text)
    expect(await status()).toMatchObject({ code: 0 })
  })

  it('cuts the connection', async () => {
    await shop.dev('break', { path, how: 'no answer' })
    await expect(status()).rejects.toThrow()
  })

  it('can delay a reply that is also refused', async () => {
    await shop.dev('refuse', { path, message: '太晚了' })
    await shop.dev('delay', { path, seconds: 0.2 })
    const asked = performance.now()
    expect(await status()).toMatchObject({ message: '太晚了' })
    expect(performance.now() - asked).toBeGreaterThan(190)
  })
})

it('a closed shop refuses every request until it opens', async () => {
  await shop.dev('door', { door: 'closed' })
  expect([await status(), await shop.post('/api/config/init')]).toMatchObject([{ code: -3 }, { code: -3 }])
  await shop.dev('door', { door: 'open' })
  expect(await status()).toMatchObject({ code: 0 })
})

it('another handwriting changes how fields are written, also within JSON texts, until a reset', async () => {
  const keyboard = async () => {
    const { code, data } = await shop.post<{ goods_sku_detail: object }>('/api/goodssku/detail', { goods_id: 102 })
    return { code, ...data.goods_sku_detail }
  }
  await shop.dev('handwriting', { numbers: 'texts', digits: 'numbers', nothing: 'null', none: 'list', flags: 'numbers' })
  expect(await keyboard()).toMatchObject({
    code: '0', sku_id: '1021', price: 299, label_name: null, goods_spec_format: expect.stringContaining('"spec_value_id":"200",'),
  })
  await shop.dev('reset', {})
  expect(await keyboard()).toMatchObject({
    code: 0, sku_id: 1021, price: '299.00', label_name: '', goods_spec_format: expect.stringContaining('"spec_value_id":200,'),
  })
})

it('a reset restores members, logins and clock', async () => {
  const token = await shop.logIn('user')
  await shop.dev('member/type', { account: 'user', member_type: 1 })
  await shop.dev('clock/set', { time: '2030-01-01T00:00:00+08:00' })
  expect(await shop.post('/api/member/info', { token })).toMatchObject({ data: { member_type: 1 }, timestamp: expect.closeTo(1893427200, -1) })
  await shop.dev('reset', {})
  expect(await shop.post('/api/member/info', { token })).toMatchObject({ code: -10009, timestamp: expect.closeTo(Date.now() / 1000, -1) })
  expect(await shop.post('/api/member/info', { token: await shop.logIn('user') })).toMatchObject({ data: { member_type: 0 } })
})

describe('a control', () => {
  it.each([
    ['member/login', { account: 'nobody' }],
    ['clock/advance', { seconds: 'soon' }],
    ['door', { door: 'ajar' }],
    ['layout', { layout: '{"value": [' }],
    ['nothing', {}],
  ])('%s with %o says what is wrong', async (name, fields) => {
    expect(await shop.dev(name, fields)).toEqual({ error: expect.any(String) })
  })

  it('is on the page with its fields, and answers there too', async () => {
    expect(await (await fetch(`${shop.address}/dev/`)).text()).toContain('action="/dev/clock/advance#clock/advance"')
    const used = await fetch(`${shop.address}/dev/member/login`, { method: 'POST', headers: { accept: 'text/html' }, body: new URLSearchParams({ account: '<b>' }) })
    expect(await used.text()).toContain('value="&lt;b&gt;"')
  })
})
