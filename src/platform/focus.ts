/** Moves the focus into what opens over a page. What comes back returns it. */
export function takeFocus(layer: HTMLElement): () => void {
  const from = document.activeElement as HTMLElement
  layer.focus({ preventScroll: true })
  return () => {
    // In a text field it would open the keyboard again.
    if (layer.contains(document.activeElement) && !from.matches('input, textarea')) from.focus({ preventScroll: true })
  }
}
