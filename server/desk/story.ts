/**
 * Rich text as the shop's editors write it. A path becomes a picture, a text that begins with "#" a heading.
 * Everything else becomes a paragraph, unless it is a table, a list or a quotation.
 */
export const storyHtml = (...parts: string[]) => parts.map(part => {
  if (/^upload\/\S+$/.test(part)) return `<p><img src="${part}"></p>`
  if (part.startsWith('#')) return `<h2>${part.slice(1).trim()}</h2>`
  return /^<(table|[ou]l|blockquote)/.test(part) ? part : `<p>${part}</p>`
}).join('')
