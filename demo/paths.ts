/** "a/{id}/b" as a pattern and the names of its pieces ("{}" is called `options`); "*" at the end is any rest, `rest`. */
export function pathPattern(template: string) {
  const pieces: string[] = []
  const text = template
    .replace(/[.+?^$()|[\]\\]/g, '\\$&')
    .replace(/\{(\w*)\}/g, (_, piece) => (pieces.push(piece || 'options'), '([^/]*)'))
    .replace(/\*$/, () => (pieces.push('rest'), '(.*)'))
  return { path: new RegExp(`^${text}$`), pieces }
}
