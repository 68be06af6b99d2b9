import { describe, expect, it } from 'vitest'
import { applyBadges, badgeRows, groupBadge, menuCode, parseMenu, type ServerGroup } from './menu'

const tree: ServerGroup[] = [
  {
    menuName: '设备',
    menuCode: 'SB',
    buttoninfo: [
      { id: 1, butCode: 'WDXX', butName: '消息' },
      { id: '2', butCode: 'czg-xj', butName: '巡检' },
      { id: '', butCode: 'gl-xj', butName: '不给这个人' },
      { id: 3, butCode: 'bxsh', butName: '报修审核' },
    ],
  },
  { menuName: '空', menuCode: 'K', buttoninfo: [{ id: '0', butCode: 'YHLR', butName: '隐患录入' }] },
  { menuName: '无编码', buttoninfo: [{ id: 4, butCode: 'constructor', butName: '新按钮' }] },
]
const section = { WDXX: { title: '我的消息', disable: true } }

describe('the menu', () => {
  it('keeps the server’s order, drops buttons without id and groups without buttons, and folds as left', () => {
    const groups = parseMenu(tree, Object.assign(Object.create(null), section), { SB: false, K: true, '': false })
    expect(groups.map(({ title, open }) => [title, open])).toEqual([
      ['设备', false],
      ['无编码', true],
    ])
    expect(groups[0].btn.map(({ butCode, disable }) => [butCode, disable])).toEqual([
      ['WDXX', true],
      ['czg-xj', undefined],
      ['bxsh', undefined],
    ])
    // What the server sent is kept as it came, for the cache.
    expect(tree[0].buttoninfo![0]).toEqual({ id: 1, butCode: 'WDXX', butName: '消息' })
  })

  it('sums a group over its buttons, whichever reply came last', () => {
    const [equipment] = parseMenu(tree, section, {})
    const replies = [
      badgeRows('badge_service', { object: { COUNT: '3' }, bean: { xjgl: 2, by: null } }),
      badgeRows('badge_sh', { bean: { warrantyBillCount: 4 } }),
    ]
    for (const order of [replies, [...replies].reverse()]) {
      order.forEach(rows => applyBadges([equipment], rows))
      expect(equipment.btn.map(({ badge }) => badge)).toEqual([3, 2, 4])
      expect(groupBadge(equipment)).toBe(9)
    }
    applyBadges([equipment], [{ auditTypeCode: 'bxsh', NUM: '多' }])
    expect(groupBadge(equipment)).toBe(5)
  })

  it('has a code per tab and company', () => {
    expect([menuCode('service', 'YYDK'), menuCode('approve', 'JT'), menuCode('query', 'GXGS')]).toEqual([
      'APPYWYYDK',
      'APPSP',
      'APPCXGXGS',
    ])
  })
})
