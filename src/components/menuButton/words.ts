// Where a button's name may be broken into lines.

const segmenter = 'Segmenter' in Intl ? new Intl.Segmenter('zh', { granularity: 'word' }) : undefined

/** The words of a name. Single characters that the phone's dictionary leaves over stay with their neighbours. */
export function wordsOf(name: string): string[] {
  const words: string[] = []
  for (const { segment } of segmenter?.segment(name) ?? [{ segment: name }]) {
    const last = words.at(-1)
    const opens = '（('.includes(segment)
    if (last === undefined || opens || (segment.length > 1 && last.length > 1)) words.push(segment)
    else words[words.length - 1] += segment
  }
  return words
}
