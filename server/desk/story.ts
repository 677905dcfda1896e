/** Rich text by the shop's editors: a path becomes a picture, what begins with "#" a heading, and all else a paragraph if it isn't one yet. */
export const storyHtml = (...parts: string[]) => parts.map(part => {
  if (/^upload\/\S+$/.test(part)) return `<p><img src="${part}"></p>`
  if (part.startsWith('#')) return `<h2>${part.slice(1).trim()}</h2>`
  return /^<(table|[ou]l|blockquote)/.test(part) ? part : `<p>${part}</p>`
}).join('')
