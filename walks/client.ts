/** Builds the real client for the walks, and runs it in the window of a tab. Pages that no walk needs are blank. */
import { fileURLToPath } from 'node:url'
import vm from 'node:vm'
import vue from '@vitejs/plugin-vue'
import type { Window } from 'happy-dom'
import { build, type Rolldown } from 'vite'
import { fieldKinds } from '../scripts/fieldKinds'

const pathOf = (file: string) => fileURLToPath(new URL(file, import.meta.url))

/** A page is a file whose name begins with a small letter. */
const page = /\/(pages_\w+\/.*\/[a-z]\w*)\.vue$/
const BLANK = '\0blank'
/** The only word on a blank page. */
export const ELSEWHERE = 'elsewhere'

const walked = [
  'pages_tool/login/login', 'pages_tool/goods/cart', 'pages_tool/goods/detaildl', 'pages_tool/form/form',
  'pages_tool/order/payment', 'pages_tool/order/list', 'pages_tool/order/detail', 'pages_tool/member/accompanyingOrderDetail',
  'pages_tool/pay/result', 'pages_tool/pay/cashier', 'pages_tool/recharge/list', 'pages_tool/recharge/deposit1', 'pages_tool/member/card_buy',
  'pages_tool/lottery/index', 'pages_promotion/blindbox/index', 'pages_promotion/point/payment', 'pages_promotion/pintuan/payment', 'pages_promotion/pinfan/payment',
  'pages_promotion/presale/payment', 'pages_promotion/presale/order_list', 'pages_promotion/giftcard/payment', 'pages_promotion/giftcard/order_list',
  'pages_promotion/giftcard/card_use', 'pages_promotion/seckill/payment', 'pages_promotion/topics/payment', 'pages_promotion/bargain/payment',
  'pages_promotion/bundling/payment', 'pages_promotion/bale/payment', 'pages_promotion/groupbuy/payment', 'pages_promotion/point/result',
  'pages_promotion/point/order_list',
]

/** Runs the client in a window. `globals` replace what the window has by the same names. */
export type Start = (window: Window, globals: Record<string, unknown>) => void

/** Returns the client's code. */
export async function buildClient(): Promise<string> {
  const { output } = await build({
    configFile: false, root: pathOf('..'), logLevel: 'error', envPrefix: 'TAVRIN_',
    define: { __VUE_OPTIONS_API__: 'false' },
    plugins: [
      {
        name: 'walked pages', enforce: 'pre',
        resolveId(source) {
          const route = page.exec(source)?.[1]
          if (route === 'pages_tool/index/index') return pathOf('Home.vue')
          return route && !walked.includes(route) ? BLANK : undefined
        },
        load: id => id === BLANK ? `export default { render: () => '${ELSEWHERE}' }` : undefined,
      },
      vue(), fieldKinds(),
    ],
    resolve: { alias: { '@': pathOf('../src') } },
    build: {
      write: false, minify: false, modulePreload: false, assetsInlineLimit: 0,
      rolldownOptions: { input: pathOf('../src/main.ts'), output: { format: 'iife', codeSplitting: false } },
    },
  }) as Rolldown.RolldownOutput
  return output[0].code
}

const language = new Set<string>(vm.runInNewContext('Object.getOwnPropertyNames(globalThis)'))
for (const name of ['globalThis', 'console', 'Date']) language.delete(name)

/** Lets the code run in many windows of one process. Each run finds `document`, `fetch` and all other globals in its own window. */
export function starter(code: string): Start {
  const named = [...new Set(code.match(/\b[a-zA-Z]\w*\b/g))].filter(name => !language.has(name))
  let names: string[] | undefined
  let run: (...values: unknown[]) => void
  return (window, globals) => {
    const values = window as unknown as Record<string, unknown>
    for (const [name, value] of Object.entries({ ...globals, globalThis: window })) {
      Object.defineProperty(window, name, { value, configurable: true, writable: true })
    }
    names ??= named.filter(name => name in values)
    run ??= new Function(...names, code) as typeof run
    run(...names.map(name => {
      const value = values[name]
      return typeof value === 'function' && !value.prototype ? value.bind(window) : value
    }))
  }
}
