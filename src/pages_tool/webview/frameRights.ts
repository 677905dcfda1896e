import { pageOrigin } from '@/shell/system'

/**
 * What a page in a frame may do: run and be filled in, never take the client's place. One from the client's own address
 * is cut off from its storage too, for there lies the login. Others need theirs: without it a browser lets them load no
 * modules and ask their server nothing. They keep it when they lead to the client's address, where therefore nobody else
 * may put up pages.
 */
export function frameRights(address: string): string {
  const rights = 'allow-scripts allow-forms allow-popups allow-popups-to-escape-sandbox'
  return new URL(address).origin === pageOrigin() ? rights : `${rights} allow-same-origin`
}
