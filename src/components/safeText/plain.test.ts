import { expect, test } from 'vitest'
import { readPlain } from './plain'

const br = { tag: 'br', inner: [] }

test.each([
  ['plain words', '提交成功', ['提交成功']],
  ['line breaks in every spelling', 'a<br/>b<br>c<BR />d', ['a', br, 'b', br, 'c', br, 'd']],
  [
    'a heading and an aligned block',
    '<h3>通知</h3><div class="x" style="text-align: left">1. a<br/>2. b</div>',
    [
      { tag: 'h3', align: undefined, inner: ['通知'] },
      { tag: 'div', align: 'left', inner: ['1. a', br, '2. b'] },
    ],
  ],
  ['other markup stays text', '<img src=x onerror=alert(1)><b>x</b>', ['<img src=x onerror=alert(1)><b>x</b>']],
  ['a comparison stays text', '温度<50且p>3', ['温度<50且p>3']],
  ['blocks left open or closed twice', '<p>a</div></p></p>b', [{ tag: 'p', align: undefined, inner: ['a'] }, 'b']],
  [
    'attributes beside the alignment are dropped',
    '<p onclick="x()" align=center>a',
    [{ tag: 'p', align: 'center', inner: ['a'] }],
  ],
])('%s', (_, text, pieces) => {
  expect(readPlain(text)).toEqual(pieces)
})
