/** Faults that a tester orders for the next replies of a path. */
import type { ServerResponse } from 'node:http'
import { setTimeout as pause } from 'node:timers/promises'
import { control, glance } from './controls'
import { remember } from './memory'
import { refusal, type Envelope } from './shop'

interface Fault {
  path: string
  times: number
  what: string
  /** Strikes only after the shop has done what was asked. */
  late?: boolean
  /** Answers the request itself, or returns nothing to leave it to the shop. */
  strike: (response: ServerResponse) => Promise<Envelope | undefined> | Envelope | undefined
}

const planned = remember(() => ({ faults: [] as Fault[] }))

/** Tells whether a fault is meant for this path. "/api/*" means every path that begins with "/api/". */
const meets = (fault: Fault, path: string) => {
  const wanted = fault.path.toLowerCase()
  return wanted.endsWith('*') ? path.toLowerCase().startsWith(wanted.slice(0, -1)) : path.toLowerCase() === wanted
}

/**
 * Runs all faults that wait for this path, so that a late reply can also be a refusal.
 * `late` is true once the shop has done what was asked.
 */
export async function strike(path: string, response: ServerResponse, late = false): Promise<Envelope | undefined> {
  const due = planned.faults.filter(fault => meets(fault, path) && !!fault.late === late)
  for (const fault of due) fault.times--
  planned.faults = planned.faults.filter(fault => fault.times > 0)
  for (const fault of due) {
    const reply = await fault.strike(response)
    if (reply || response.destroyed || response.headersSent) return reply
  }
}

function plan(path: string, times: number, what: string, strike: Fault['strike']) {
  planned.faults.push({ path, times, what, strike })
}

glance('faults', 'The faults that wait for the next replies.', () => planned.faults.map(({ path, times, what }) => ({ path, times, what })))

control('delay', 'Delays the next replies of a path. "/api/*" means all paths that begin with "/api/", here and below.',
  { path: '/api/*', seconds: 3, times: 1 }, ({ path, seconds, times }) => {
    // Delays go first, so that they also hold back the faults that answer.
    planned.faults.unshift({ path, times, what: `comes ${seconds} s late`, strike: () => pause(seconds * 1000, undefined) })
  })

control('refuse', 'Refuses the next requests of a path.',
  { path: '/api/login/login', code: -1, message: '系统繁忙，请稍后再试', times: 1 }, ({ path, code, message, times }) => {
    plan(path, times, `refused with ${code}`, () => refusal(code, message))
  })

const breakages = {
  'status 500': response => void response.writeHead(500).end(),
  'html page': response => void response.writeHead(200, { 'content-type': 'text/html; charset=utf-8' })
    .end('<!doctype html><title>502 Bad Gateway</title><h1>502 Bad Gateway</h1>'),
  'no answer': response => void response.destroy(),
} satisfies Record<string, (response: ServerResponse) => undefined>

control('break', 'Breaks the next replies of a path: an empty error 500, a web page instead of data, or a cut connection.',
  { path: '/api/*', how: ['status 500', 'html page', 'no answer'], times: 1 }, ({ path, how, times }) => {
    plan(path, times, how, breakages[how])
  })

control('lose', 'Does what the next requests of a path ask for, but loses the answer.', { path: '/api/*', times: 1 }, ({ path, times }) => {
  planned.faults.push({
    path, times, what: 'answer lost', late: true,
    // The head of the answer is sent: without it, browsers repeat the request by themselves.
    strike: response => void response.writeHead(200, { 'content-length': 99 }).write('{', () => response.destroy()),
  })
})

control('recover', 'Removes all faults that are still waiting.', {}, () => {
  planned.faults = []
})
