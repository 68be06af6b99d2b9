import { expect, test } from 'vitest'
import { addByMonth, type PushMessage } from './pushMessages'

const page = (...days: string[]) => days.map(day => ({ id: day, launchTime: `2026-${day} 08:05:09` }) as PushMessage)
const shape = (...pages: PushMessage[][]) =>
  pages.reduce(addByMonth, []).map(({ yearMonth, items }) => [yearMonth, ...items.map(({ id }) => id)].join(' '))

test.each([
  [
    'a month goes on over the page border',
    [page('05-03', '05-02'), page('05-01', '04-30')],
    ['2026-05 05-03 05-02 05-01', '2026-04 04-30'],
  ],
  ['another month begins with the page', [page('05-03'), page('04-30')], ['2026-05 05-03', '2026-04 04-30']],
  [
    'months mixed within a page are gathered',
    [page('05-03', '04-30', '05-01')],
    ['2026-05 05-03 05-01', '2026-04 04-30'],
  ],
  ['an empty page changes nothing', [page('05-03'), page()], ['2026-05 05-03']],
  ['one without a time hides no other', [[...page('05-03'), { id: 'x' } as PushMessage]], ['2026-05 05-03', ' x']],
])('%s', (_, pages, groups) => expect(shape(...pages)).toEqual(groups))

test('a message shows day and minute', () => {
  expect(addByMonth([], page('05-03'))[0].items[0].dayTime).toBe('05-03 08:05')
})
