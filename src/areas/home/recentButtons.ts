// The buttons that a person used last, filled up with the usual ones.
import type { ButtonConfig } from '@/common/btnConfig/types'

type Section = 'approve' | 'query' | 'service'

/** As the server sends it. */
export interface RecentRow {
  typecode: string
  btncode: string
  NUM?: string | number
}

export interface RecentButton extends ButtonConfig {
  type: Section
  btncode: string
  butCode: string
  butName: string
  /** What is shown. */
  label: string
  num: number
}

const FULL = 5
const sections = new Map<string, Section>([
  ['SP', 'approve'],
  ['CX', 'query'],
  ['YW', 'service'],
])
const usual: [Section, string][] = [
  ['approve', 'YKTPTFK'],
  ['query', 'GZSR'],
  ['query', 'CBCX'],
  ['query', 'XFMX'],
  ['query', 'GRXX'],
]

export function recentButtons(
  rows: RecentRow[],
  config: Record<Section, Record<string, ButtonConfig>>,
): RecentButton[] {
  const button = (type: Section, code: string, num: number): RecentButton => {
    const entry = config[type][code]
    return { ...entry, type, num, btncode: code, butCode: code, butName: entry.title, label: entry.title }
  }
  const buttons: RecentButton[] = []
  for (const { typecode, btncode, NUM } of rows) {
    const type = sections.get(typecode)
    if (type && config[type][btncode]) buttons.push(button(type, btncode, Number(NUM) || 0))
  }
  for (const [type, code] of usual) {
    if (buttons.length < FULL && !buttons.some(({ butCode }) => butCode === code)) buttons.push(button(type, code, 0))
  }
  // Both company groups have buttons of the same title.
  for (const button of buttons)
    if (buttons.some(other => other !== button && other.title === button.title))
      button.label = button.apart ?? button.title
  return buttons
}
