import { expect, test } from 'vitest'
import { wordsOf } from './words'

test.each([
  '借款',
  '员工|加班费|审批',
  '预算|追加/|利用|下期|审批',
  '银企直联|审批|(部门)',
  '灰名单|票据|审批',
  'CRM|打卡',
])('%s', name => {
  expect(wordsOf(name.replaceAll('|', ''))).toEqual(name.split('|'))
})
