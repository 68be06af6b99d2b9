/** A record that a page was handed in its address. What the server sent as null is an empty text. */
export const handed = <Row extends object>(text?: string): Row =>
  JSON.parse(text || '{}', (_, value) => value ?? '') as Row
