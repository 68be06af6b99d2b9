const isTyping = (element: Element | null) => !!element?.matches('input, textarea')

/** Moves the focus into what opens over a page. What comes back returns it. */
export function takeFocus(layer: HTMLElement): () => void {
  const from = document.activeElement as HTMLElement
  layer.focus({ preventScroll: true })
  return () => {
    const now = document.activeElement
    // In a text field it would open the keyboard again, and a second Enter from one would open the layer again.
    if (layer.contains(now) && !isTyping(now) && !isTyping(from)) from.focus({ preventScroll: true })
  }
}
