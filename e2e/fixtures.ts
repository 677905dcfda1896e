/** The parts of a journey: a shop of its own, whose ledgers must be sound in the end, and people with a phone each. */
import { spawn } from 'node:child_process'
import { expect, test as base, type BrowserContext, type Page } from '@playwright/test'
import { loggedIn, visited } from './login'

export { expect }

interface Shop {
  /** Does what the shop's page "/dev/" lists under this name. */
  control<Answer>(name: string, fields?: Record<string, string | number>): Promise<Answer>
  /** Waits until all of these members are connected to the messaging socket. */
  isHeardBy(...accounts: string[]): Promise<void>
}

interface People {
  /** Nobody is logged in. */
  guest: Page
  user: Page
  escort: Page
  /** The phone of a further member, by the name of their account, or of a further guest. */
  phoneOf: (account?: string) => Promise<Page>
}

interface Surroundings {
  shop: Shop
  /** A journey fails on every error that a page reports but those that it adds here. */
  expectedErrors: RegExp[]
}

export const test = base.extend<People & Surroundings, { shopAddress: string }>({
  shopAddress: [async ({}, use) => {
    const shop = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts', '--client', 'dist-journeys'], {
      env: { ...process.env, PORT: '0' },
      stdio: ['ignore', 'pipe', 'inherit'],
    })
    await use(await new Promise((resolve, reject) => {
      shop.on('exit', code => reject(new Error(`The shop ended with code ${code}.`)))
      shop.stdout.on('data', text => {
        const address = /http:\/\/[\w.]+:\d+/.exec(text)?.[0]
        if (address) resolve(address)
      })
    }))
    shop.kill()
  }, { scope: 'worker' }],

  baseURL: ({ shopAddress }, use) => use(shopAddress),

  shop: [async ({ request }, use) => {
    const shop: Shop = {
      async control(name, fields = {}) {
        const reply = await request.post(`/dev/${name}`, { form: fields })
        expect(reply.ok(), `${name}: ${await reply.text()}`).toBe(true)
        return reply.json()
      },
      async isHeardBy(...accounts) {
        const members: { username: string, member_id: number }[] = await (await request.get('/dev/accounts')).json()
        const ids = members.filter(({ username }) => accounts.includes(username)).map(({ member_id }) => member_id)
        await expect.poll(async () => (await request.get('/dev/sockets')).json()).toEqual(expect.arrayContaining(ids))
      },
    }
    await shop.control('reset')
    await use(shop)
    expect(await (await request.get('/dev/memberaccount/audit')).json()).toEqual([])
  }, { auto: true }],

  expectedErrors: ({}, use) => use([]),

  phoneOf: async ({ browser, shopAddress, expectedErrors }, use) => {
    const errors: string[] = []
    const phones: BrowserContext[] = []
    await use(async account => {
      const context = await browser.newContext({ storageState: account ? await loggedIn(shopAddress, account) : visited(shopAddress) })
      phones.push(context)
      const page = await context.newPage()
      page.on('pageerror', error => errors.push(`${error} on ${page.url()}`))
      page.on('console', message => {
        if (message.type() === 'error') errors.push(`${message.text()} (${message.location().url}) on ${page.url()}`)
      })
      return page
    })
    await Promise.all(phones.map(phone => phone.close()))
    expect(errors.filter(error => !expectedErrors.some(expected => expected.test(error)))).toEqual([])
  },

  guest: async ({ phoneOf }, use) => use(await phoneOf()),
  user: async ({ phoneOf }, use) => use(await phoneOf('user')),
  escort: async ({ phoneOf }, use) => use(await phoneOf('escort')),
})
