import { expect, test } from 'vitest'
import { buttonsOf } from './orderRules'
import type { RepairOrder } from './records'

const viewers = {
  reporter: { employeeNo: '1', roleCode: '' },
  acceptor: { employeeNo: '2', roleCode: 'maintainer_jx' },
  director: { employeeNo: '3', roleCode: 'wxzr' },
  maintainer: { employeeNo: '4', roleCode: 'maintainer' },
  stranger: { employeeNo: '5', roleCode: null },
  'reporting director': { employeeNo: '1', roleCode: 'wxzr' },
}

// State, viewer, the buttons of the page that works on an order, those of the small one.
test.each<[unknown, keyof typeof viewers, string, string, { delayed?: true; stopped?: true }?]>([
  [1, 'reporter', '撤销', '撤销'],
  [1, 'director', '撤销 接单 转单', '接单 延期'],
  [1, 'reporting director', '撤销 接单 转单', '撤销 接单 延期'],
  [1, 'maintainer', '接单', '接单'],
  [1, 'stranger', '', ''],
  ['1', 'director', '撤销 接单 转单', '接单 延期', { delayed: true }],
  [2, 'reporter', '暂停 备件申购', ''],
  [2, 'acceptor', '延期 暂停 备件申购 完成', '延期'],
  [2, 'acceptor', '继续 备件申购 完成', '', { delayed: true, stopped: true }],
  ['2', 'director', '撤销 暂停 备件申购', '撤销'],
  [2, 'maintainer', '暂停 备件申购', ''],
  [2, 'stranger', '继续 备件申购', '', { stopped: true }],
  [3, 'acceptor', '', ''],
  [3, 'reporting director', '', ''],
])('in state %s the %s is offered "%s", on the small page "%s"', (repairStatus, viewer, work, small, more = {}) => {
  const order = {
    repairStatus,
    repairEmployeeNo: '1',
    acceptEmployeeNo: repairStatus === 1 ? '' : '2',
    delayReason: more.delayed && '等配件',
  } as RepairOrder
  const shown = (page: 'work' | 'small') => buttonsOf(page, order, viewers[viewer], !!more.stopped).join(' ')
  expect([shown('work'), shown('small')]).toEqual([work, small])
})

test('a repair is neither stopped nor continued while nobody knows whether it rests', () => {
  expect(buttonsOf('work', { repairStatus: 2 } as RepairOrder, viewers.stranger)).toEqual(['备件申购'])
})
