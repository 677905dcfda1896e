/** The phone's storage after a member has logged in to the shop at this address, as a browser context takes it. */
export async function loggedIn(shop: string, account: string) {
  const reply = await fetch(`${shop}/dev/member/login`, { method: 'POST', body: new URLSearchParams({ account }) })
  if (!reply.ok) throw new Error(`${account} can't log in: ${await reply.text()}`)
  const { token, member } = await reply.json()
  return storageWith(shop, { token, memberInfo: member, registerIdentity: member.member_type ? 'merchant' : 'user' })
}

/** The phone's storage of a guest who has been to the shop before. */
export const visited = (shop: string) => storageWith(shop, {})

function storageWith(shop: string, values: object) {
  const welcomeClosed = { '0DIY_VIEW_INDEX_popwindow_count': -1 }
  const localStorage = Object.entries({ ...welcomeClosed, ...values }).map(([key, value]) => ({ name: `h5_${key}`, value: JSON.stringify(value) }))
  return { cookies: [], origins: [{ origin: shop, localStorage }] }
}
