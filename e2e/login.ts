/** What a phone keeps of a member who has logged in to the shop at this address, as a browser context takes it. */
export async function loggedIn(shop: string, account: string) {
  const reply = await fetch(`${shop}/dev/member/login`, { method: 'POST', body: new URLSearchParams({ account }) })
  if (!reply.ok) throw new Error(`${account} can't log in: ${await reply.text()}`)
  const { token, member } = await reply.json()
  const kept = { token, memberInfo: member, registerIdentity: member.member_type ? 'merchant' : 'user' }
  const localStorage = Object.entries(kept).map(([key, value]) => ({ name: `h5_${key}`, value: JSON.stringify(value) }))
  return { cookies: [], origins: [{ origin: shop, localStorage }] }
}
