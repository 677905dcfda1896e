/** One connection that carries texts both ways. */
import { scriptable } from '../scriptable'

interface SocketEvents {
  open(): void
  message(text: string): void
  error(): void
  /** The last event of every connection, whatever ended it; it comes once. */
  close(): void
}

export interface Socket {
  /** False when the text could not be handed over. */
  send(text: string): boolean
  close(): void
}

const CONNECT_TIMEOUT = 60_000

export const openSocket = scriptable('openSocket', (url: string, events: SocketEvents): Socket => {
  let ended = false
  let connection: WebSocket | undefined
  const patience = setTimeout(() => fail(), CONNECT_TIMEOUT)

  function end() {
    if (ended) return
    ended = true
    clearTimeout(patience)
    connection?.close()
    events.close()
  }
  function fail() {
    if (ended) return
    events.error()
    end()
  }

  try {
    connection = new WebSocket(url)
    connection.onopen = () => {
      clearTimeout(patience)
      if (!ended) events.open()
    }
    connection.onmessage = event => {
      if (!ended) events.message(String(event.data))
    }
    connection.onerror = fail
    connection.onclose = end
  } catch {
    setTimeout(fail)
  }

  return {
    send(text) {
      if (ended || connection?.readyState !== WebSocket.OPEN) return false
      connection.send(text)
      return true
    },
    close: end,
  }
})
