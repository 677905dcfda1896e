export function loadAgain(picture: Element): void {
  const address = picture.getAttribute('src')!
  // iPhones load the same address again only after it was removed.
  picture.removeAttribute('src')
  picture.setAttribute('src', address)
}
