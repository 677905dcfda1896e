import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'

const folder = 'src/types'
const endpoints = readdirSync(folder).flatMap(file => readFileSync(`${folder}/${file}`, 'utf8').match(/(?<=^ {2}')\/[\w/]+(?=': )/gm) ?? [])
const [nginx, caddy] = [/location ~ (\S+) \{/, /path_regexp (\S+)/].map(line => new RegExp(line.exec(readFileSync('README.md', 'utf8'))![1]!))

test.each([['nginx', nginx!], ['Caddy', caddy!]])('%s, set up as the README says, hands on what is for the shop, and nothing else', (_, forShop) => {
  expect(endpoints.length).toBeGreaterThan(300)
  expect([...endpoints, '/upload/goods/a.jpg', '/wss', '/servicer/wss'].filter(path => !forShop.test(path))).toEqual([])
  expect(['/', '/pages_tool/index/index', '/assets/a.js', '/glyphs/a.svg', '/favicon.svg'].filter(path => forShop.test(path))).toEqual([])
})
