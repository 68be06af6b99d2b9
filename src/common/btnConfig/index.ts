// What the buttons of the server's menus stand for in this app. Loaded apart from the first screen.
import { setEhsBaseUrl } from '@/common/config'
import { navTo, route } from '@/common/nav'
import { approve } from './approve'
import { clicks, nameOf, toJYYWdetail } from './clicks'
import { toIntegrationOrReport } from './outside'
import { query } from './query'
import { safety } from './safety'
import { service } from './service'
import type { ButtonConfig, ButtonRow, SafetyRow, TappedItem } from './types'

export { noWay } from './clicks'
export type { ButtonConfig, TappedItem } from './types'

export type Section = Record<string, ButtonConfig>

function clickOf({ to, query, outside, run, title }: ButtonRow): ButtonConfig['click'] {
  if (outside) return toIntegrationOrReport
  if (run) return clicks[run]
  if (to) return item => navTo(route(to, query), { name: nameOf(item) || title })
}

const config = (row: ButtonRow): ButtonConfig => ({
  title: row.title,
  apart: row.apart,
  click: clickOf(row),
  notRecordCommon: row.outside,
})

// Codes come from the server: without a prototype, "constructor" is unknown like any other.
const section = (...groups: Section[]): Section => Object.assign(Object.create(null), ...groups)
const build = (rows: Record<string, ButtonRow>) =>
  section(Object.fromEntries(Object.entries(rows).map(([code, row]) => [code, config(row)])))

/** Both buttons choose the server that they stand for before anything opens. */
function addSecondEhsTwins(rows: Record<string, SafetyRow>): Section {
  const onServer = (kind: 'qoz' | 'ux', row: ButtonRow): ButtonConfig => {
    const { click, ...rest } = config(row)
    if (!click) return rest
    return {
      ...rest,
      click: (item: TappedItem) => {
        setEhsBaseUrl(kind)
        return click(item)
      },
    }
  }
  const group: Section = {}
  for (const [code, { second, ...row }] of Object.entries(rows)) {
    group[code] = onServer('qoz', row)
    const { title, apart = title } = row
    group[code + 'UX'] = onServer('ux', { ...(second ? { title, ...second } : row), apart: `${apart}(液压)` })
  }
  return group
}

export const btnConfig = {
  fn: { toJYYWdetail },
  approve: build(approve),
  query: build(query),
  service: section(build(service), addSecondEhsTwins(safety)),
}
