import { expect, test } from 'vitest'
import { choose, judged, type ExamQuestion, type QuestionType, type Given } from './questions'

const question = (questionType: QuestionType, answer: string, reference = '') =>
  ({ questionType, answer, answerlist: [{ answer: reference }] }) as ExamQuestion

test.each<[string, ExamQuestion, Partial<Given>, string, string]>([
  ['the right key', question('radioselect', 'A'), { keys: ['A'] }, 'A', 'Y'],
  ['nothing chosen', question('judgment', 'A'), {}, '', 'N'],
  ['several keys in any order', question('multiselect', 'A B'), { keys: ['B', 'A'] }, 'A,B', 'Y'],
  ['a key too few', question('multiselect', 'ABC'), { keys: ['C', 'A'] }, 'A,C', 'N'],
  ['a text with blanks', question('shortanswer', '', '提拔 握压'), { text: ' 提拔握 压\n' }, '提拔握压', 'Y'],
  [
    'a text whose reference holds markup',
    question('shortanswer', '', '<p>提拔&nbsp;<b>握压</b></p>'),
    { text: '提拔握压' },
    '提拔握压',
    'Y',
  ],
  ['no text where that is a picture', question('shortanswer', '', '<img src="1.png">'), {}, '', 'N'],
  ['another text', question('shortanswer', '', '提拔握压'), { text: '提拔握' }, '提拔握', 'N'],
])('%s', (_, asked, given, answer, isTrue) => {
  expect(judged(asked, { keys: [], text: '', ...given })).toEqual({ answer, isTrue })
})

test('a second tap takes a key back only where several may be chosen', () => {
  expect(choose(question('multiselect', ''), ['A', 'B'], 'A')).toEqual(['B'])
  expect(choose(question('multiselect', ''), ['B'], 'A')).toEqual(['B', 'A'])
  expect(choose(question('judgment', ''), ['A'], 'A')).toEqual(['A'])
})
