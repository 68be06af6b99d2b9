// The server's menu tree, joined with the app's own half of the buttons.
import type { ButtonConfig } from '@/common/btnConfig/types'

export type MenuType = 'approve' | 'query' | 'service'

/** As the server sends it. */
export interface ServerGroup {
  menuName: string
  menuCode?: string
  buttoninfo?: ServerButton[]
}

interface ServerButton {
  butCode: string
  butName: string
  /** Without one, or with 0, the button is not for this user. */
  id?: string | number
}

export interface MenuButton extends ServerButton, Pick<ButtonConfig, 'icon' | 'disable' | 'notRecordCommon'> {
  badge: number
}

export interface MenuGroup {
  title: string
  menuCode: string
  open: boolean
  btn: MenuButton[]
}

export interface BadgeRow {
  auditTypeCode: string
  NUM?: string | number
}

const companySuffix: Record<string, string> = { JT: '', YYDK: 'YYDK', GXGS: 'GXGS' }

export const menus = {
  approve: { title: '移动审批', code: 'APPSP', cache: 'qozerp_approveList_menu', use: 'SP' },
  query: { title: '查询', code: 'APPCX', cache: 'qozerp_queryList_menu', use: 'CX' },
  service: { title: '业务', code: 'APPYW', cache: 'qozerp_serviceList_menu', use: 'YW' },
}

export const menuCode = (type: MenuType, companyType: string) => menus[type].code + (companySuffix[companyType] ?? '')

export function parseMenu(
  tree: ServerGroup[],
  section: Record<string, ButtonConfig>,
  folds: Record<string, boolean>,
): MenuGroup[] {
  return tree
    .map(({ menuName, menuCode = '', buttoninfo }) => ({
      title: menuName,
      menuCode,
      open: !menuCode || (folds[menuCode] ?? true),
      btn: (buttoninfo ?? [])
        .filter(({ id }) => id && String(id) !== '0')
        .map(button => {
          const { title = '', icon, disable, notRecordCommon } = section[button.butCode] ?? {}
          return { ...button, butName: button.butName ?? title, icon, disable, notRecordCommon, badge: 0 }
        }),
    }))
    .filter(({ btn }) => btn.length)
}

/** A code that stands in the menu twice shows its count on the last button. */
export function applyBadges(groups: MenuGroup[], rows: BadgeRow[]) {
  const buttons = new Map(groups.flatMap(({ btn }) => btn.map(button => [button.butCode, button])))
  for (const { auditTypeCode, NUM } of rows) {
    const button = buttons.get(auditTypeCode)
    if (button) button.badge = Number(NUM) || 0
  }
}

export const groupBadge = ({ btn }: MenuGroup) => btn.reduce((sum, { badge }) => sum + badge, 0)

// Which counter of the business tab's three replies belongs to which button.
const counters = {
  badge_service: {
    YCLBCZG: 'yclb',
    'czg-ygdj': 'dj',
    excepchecklist: 'ycdj',
    exceplist: 'yclb2',
    'czg-BX': 'bx',
    'gly-WXG': 'wxxx',
    'czg-xj': 'xjgl',
    'gl-xj': 'xjgl',
    'czg-by': 'by',
    'fccz-by': 'bycz1',
    sbzg: 'bycz2',
    'wxzr-by': 'byzr',
    SBWBBJXH: 'bjsp',
    SBWBBJSG: 'bjcrk',
    SBWBBJLQ: 'bjdlq',
  },
  badge_sh: {
    yhfksh: 'excepAuditBillCount',
    BDSH: 'informationCount',
    yybxsh: 'informationYACount',
    bxsh: 'warrantyBillCount',
  },
  badge_ehs: {
    WFZYH: 'myfuze',
    WDXJRW: 'mytask',
    FXSH: 'myverify',
    WDGWZF: 'myhigh',
    YHYQSH: 'yhyqsh',
    JJRYQSQ: 'jjryqsq',
  },
} satisfies Record<string, Record<string, string>>

export type CounterName = keyof typeof counters
export const counterNames = Object.keys(counters) as CounterName[]

/** Where nothing waits a record may be empty, or missing. */
export function badgeRows(name: CounterName, { object, bean }: { object?: any; bean?: any }): BadgeRow[] {
  const rows = Object.entries(counters[name]).map(([auditTypeCode, field]) => ({ auditTypeCode, NUM: bean?.[field] }))
  return name === 'badge_service' ? [{ auditTypeCode: 'WDXX', NUM: object?.COUNT }, ...rows] : rows
}
