// Sample repair orders in an answer like the ERP's. It comes as late as a server's.
import type { RepairOrder } from '@/areas/equipment/records'
import { delay } from './delay'
import type { StockPart } from './replacementStockMock'

interface SamplePart extends Pick<StockPart, 'code' | 'name' | 'model'> {
  count: string
}

// Asset number, place, fault, its type, who reported it and who repairs it.
const faults: [string, string, string, 1 | 2, [string, string], [string, string]][] = [
  ['20110417', '9#-4', '液压站漏油', 1, ['200101', '甲班长'], ['200201', '丁师傅']],
  ['20110422', '9#-6', '主轴不转', 2, ['200102', '乙班长'], ['200202', '戊师傅']],
  ['20120308', '3#-1', '冷却泵不上水', 1, ['200101', '甲班长'], ['200201', '丁师傅']],
  ['20120315', '3#-2', '刀架不锁紧', 1, ['200103', '丙班长'], ['200201', '丁师傅']],
  ['20130106', '5#-3', '操作面板黑屏', 2, ['200102', '乙班长'], ['200202', '戊师傅']],
  ['20130219', '5#-7', '导轨润滑报警', 2, ['200103', '丙班长'], ['200202', '戊师傅']],
  ['20140511', '7#-2', '卡盘夹不紧', 1, ['200101', '甲班长'], ['200201', '丁师傅']],
  ['20140523', '7#-5', '排屑器卡住', 1, ['200102', '乙班长'], ['200201', '丁师傅']],
  ['20150704', '1#-1', '行程开关失灵', 2, ['200103', '丙班长'], ['200202', '戊师傅']],
  ['20150718', '1#-8', '尾座顶尖跳动', 1, ['200101', '甲班长'], ['200201', '丁师傅']],
]
const parts: SamplePart[] = [
  { code: '10020001', name: '密封圈', model: '20*2.4', count: '4' },
  { code: '10020002', name: '接触器', model: 'CJX2-1810', count: '1' },
]
const moment = '2026-12-18 10:00:00'

const answer = {
  returnCode: '0',
  returnMessage: null,
  busiCode: null,
  userId: null,
  option: null,
  bean: { count: 30, currentPage: 1, totalPages: 3 },
  beans: faults.map(([machineId, STR01, repairDesc, faultType, reporter, repairer], at) => ({
    id: (at + 0xa1).toString(16).toUpperCase().padStart(32, 'F0'),
    machineId,
    STR01,
    repairDesc,
    faultType,
    repairStatus: 2,
    repairEmployeeNo: reporter[0],
    repairEmployeeName: reporter[1],
    acceptEmployeeNo: repairer[0],
    acceptEmployeeName: repairer[1],
    repairDate: `2026-12-${17 - at} 08:30:00`,
    acceptStartDate: `2026-12-${17 - at} 09:10:00`,
    crurret: moment,
    ORACLESTART: at + 1,
    ...(parts[at] && { replacementList: [parts[at]] }),
  })) satisfies Partial<RepairOrder>[],
  object: moment,
}

export async function getApplyReplacementList() {
  await delay(500)
  return answer
}
