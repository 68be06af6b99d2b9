// Characters that turn the reading direction: with them "exe.pdf" may be the name of a program, and "100.00" be 00.001.

const turn = '202[a-e]|206[6-9]'
const raw = '[\\u202a-\\u202e\\u2066-\\u2069]'
const inMarkup = `&#(?:x0*(?:${turn})|0*82(?:3[4-8]|9[4-7]));?`
// Another backslash may stand before that of a code.
const any = new RegExp(`${raw}|${inMarkup}|\\\\u(?:${turn})|(\\\\[^])`, 'gi')
const likely = new RegExp(`${raw}|${inMarkup}|\\\\u(?:${turn})`, 'i')

/** What a server sent, without them. */
export const withoutTurns = (text: string) =>
  likely.test(text) ? text.replace(any, (_, other: string | undefined) => other ?? '') : text
