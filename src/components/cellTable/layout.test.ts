import { expect, test } from 'vitest'
import { layOut } from './layout'

test.each([
  ['张伟 (100002)', '5.40em'],
  ['张伟', '4.00em'],
])('the column of "%s" is left with %s at least', (name, least) => {
  const rows = [[{ data: name }, { data: '12.50' }]]
  const { width } = layOut([{ title: '员工' }, { title: '金额' }], rows, true)
  expect(width).toContain(` + ${least} + `)
})
