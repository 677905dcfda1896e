/** The shop's own address, as the latest request named it. */
let host = ''

export const noteHost = (name: string) => void (host = name)

export const wholeAddress = (path: string) => `http://${host}/${path}`

/** The path of a file on the shop's server. The phone may send the path alone or the whole address. */
export const pathIn = (address: string) => address.replace(/^https?:\/\/[^/]*\//, '')
