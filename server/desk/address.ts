/** The shop's own address, as it was called by whoever asked last. */
let host = ''

export const noteHost = (name: string) => void (host = name)

export const wholeAddress = (path: string) => `http://${host}/${path}`

/** The path of a file on the shop's server, whether a phone names it by its path or by a whole address. */
export const pathIn = (address: string) => address.replace(/^https?:\/\/[^/]*\//, '')
