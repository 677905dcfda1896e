/** Drawn elements: where they are, and small movements of them. */
export function rectOf(element: Element | null | undefined): DOMRect | undefined {
  const rect = element?.getBoundingClientRect()
  return rect && (rect.width || rect.height) ? rect : undefined
}

/** Scales an element and leaves it there. */
export function scaleElement(element: Element | null | undefined, scale: number, duration: number): void {
  element?.animate?.({ transform: `scale(${scale})` }, { duration, easing: 'ease', fill: 'forwards' })
}
