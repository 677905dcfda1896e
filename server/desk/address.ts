/** The shop's own address, as it was called by whoever asked last. */
let host = ''

export const noteHost = (name: string) => void (host = name)

export const wholeAddress = (path: string) => `http://${host}/${path}`

/** A path of the shop's own, however a phone calls it. */
export const pathIn = (address: string) => address.replace(/^https?:\/\/[^/]*\//, '')
