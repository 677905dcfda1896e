/** Starts the stand-in shop with the client of the current sources. */
import { readdirSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { build } from 'vite'

/** Not in dist/, which holds the client with an operator's own settings. */
const client = 'dist-start'

/** The company that runs the demo shop. Without it the agreements have blanks. */
const company = {
  TAVRIN_COMPANY: '塔汶（杭州）网络科技有限公司',
  TAVRIN_COMPANY_CODE: '91330100MA00000000',
  TAVRIN_SUPPORT_MAIL: 'service@shop.example',
  TAVRIN_SUPPORT_PHONE: '0571-0000 0000',
  TAVRIN_POSTAL_ADDRESS: '浙江省杭州市西湖区示例路 1 号',
  TAVRIN_REGULATORS: '全国 12315 平台;网信办举报中心 12377',
  TAVRIN_AGREEMENTS_DATE: '2026 年 12 月 1 日',
}

const changed = (path: string) => statSync(path, { throwIfNoEntry: false })?.mtimeMs ?? 0
const within = (folder: string) => readdirSync(folder, { encoding: 'utf8', recursive: true }).map(path => join(folder, path))

const sources = ['index.html', 'vite.config.ts', 'package-lock.json', ...['src', 'public', 'scripts'].flatMap(within)]
if (Math.max(...sources.map(changed)) > changed(join(client, 'index.html'))) {
  console.log('Building the client ...')
  Object.assign(process.env, company)
  await build({ mode: 'demo', logLevel: 'warn', build: { outDir: client } })
}

process.argv.push('--client', client)
await import('../server/main')
