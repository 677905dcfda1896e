import { pageOrigin } from '@/shell/phone/system'

/**
 * What a page in a frame may do: run and be filled in, never take the client's place. One from the client's own address
 * is cut off from its storage too, for there lies the login. All others need theirs: without it browsers run none of
 * their modules and let them ask their server nothing. Such a page may lead back to the client's
 * address; what lies there beside the client is sent with a header that takes its rights away.
 */
export function frameRights(address: string): string {
  const rights = 'allow-scripts allow-forms allow-popups allow-popups-to-escape-sandbox'
  return new URL(address).origin === pageOrigin() ? rights : `${rights} allow-same-origin`
}
