// What inspections report about the items that they check.
import { ehsRefuse, type EhsServer } from '../kit'
import type { EhsState } from './state'

/** How the result of a checked item is answered: a bare number. */
const taken = { more: 1, complete: 2, noOfficer: 3 }

export function inspections(server: EhsServer, state: EhsState) {
  server.on('spotCheckMsgNew', ({ data }) => {
    if (!data.riskId || !data.riskContentId || !state.person(data.inspectionUserId)) return ehsRefuse('检查项不存在')
    return taken.more
  })
  server.on('spotHighRiskCheckMsg', ({ data }) => {
    if (!data.highriskLogId || !data.highRiskInspectionLogContentId) return ehsRefuse('检查项不存在')
    return state.officers(data.deptId).length ? taken.more : taken.noOfficer
  })
}
