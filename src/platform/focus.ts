/** Moves the focus into what opens over a page. What comes back returns it, once that has gone. */
export function takeFocus(layer: HTMLElement): () => void {
  const from = document.activeElement as HTMLElement
  // Otherwise whatever was typed in the layer would count as moving by keyboard.
  const focusVisible = from.matches(':focus-visible')
  layer.focus({ preventScroll: true })
  return () => {
    // In a text field it would open the keyboard again.
    if (document.activeElement === document.body && !from.matches('input, textarea'))
      from.focus({ preventScroll: true, focusVisible })
  }
}
