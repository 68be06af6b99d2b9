// The stages in which departments handle an approved feedback sheet.
import type { CrmRepairTrans } from './sheets'

const sides: Record<string, string | undefined> = { yw: '业务', zl: '质量' }
export const handlingTitle = (pageType: string) => `反馈单处理（${sides[pageType] ?? ''}）`

/** A stage together with its sheet. */
export interface CrmRepairProcess extends CrmRepairTrans {
  asRepairProcessId: string
  /** The sheet's id. */
  repairTransId: string
  batchid: string
  businessCode: string
  resultProcess?: string
  /** "1" passed, "2" planned, "3" ended. */
  verifyId?: string
  repairOrderNo?: string
  /** "1" the payment for the goods is claimed. */
  checkFlag?: string
}
/** In this kind of stage the payment for the goods may be claimed. */
export const isClaim = ({ businessCode }: CrmRepairProcess) => businessCode === '5020'
