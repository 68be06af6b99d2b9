// Quality hidden dangers of the departments.
import type { QualityHiddenDanger } from '../../src/areas/afterSales/qualityDangers'
import { collection, daysAgo, ok, pageOf, type Demo } from '../kit'

/**
 * The position is the status number: 0 is 待处理, 4 is 已驳回.
 */
const states = ['待处理', '整改中', '已完成', '待验收', '已驳回']
const places = ['焊接一线', '装配平台', '电镀槽', '成品库']
const kinds = ['焊接缺陷', '装配错漏', '镀层不良', '防护不当']
/** Those that the report of the dangers names. */
const departments = ['机加工厂', '液压分厂', '信息部', '安全环保部', '销售部', '设备部']

export function qualityDangers(demo: Demo) {
  // Twelve dangers for each department. Index 7 gives cid 4993, ZY260893, 装配平台, 液压分厂 and status 2.
  // Place and kind use the same remainder, so they always come in the same pairs. Only status 4
  // has an approval note, dated a day after the bill; its first index is 4, so the date is never
  // in the future.
  const dangers = collection<QualityHiddenDanger & { applicant: string }>(
    Array.from({ length: 12 * departments.length }, (_, at) => ({
      cid: String(5000 - at),
      billNo: `ZY26${String(900 - at).padStart(4, '0')}`,
      place: places[at % 4],
      departmentName: departments[at % departments.length],
      yhClass: kinds[at % 4],
      applicant: '100131',
      applicantName: '云质量',
      qualityorName: '云质量',
      billDate: daysAgo(at),
      status: at % 5,
      statusName: states[at % 5],
      ...(at % 5 === 4 && { approvalNote: '描述不清，请补充照片。', approvalDate: daysAgo(at - 1) }),
    })),
    'cid',
  )
  // The department must match exactly, while the description may be part of the place or the kind.
  demo.on('zlyh_list', call => {
    const { departmentName, describe = '' } = call.data
    return ok(
      pageOf(
        dangers,
        call,
        one => one.departmentName === departmentName && `${one.place}${one.yhClass}`.includes(describe),
      ),
    )
  })
  demo.on('zlyh_getFindList', call => {
    const { applicant, status } = call.data
    // The status arrives as text, so '0' counts as given and selects the first state; only an
    // empty or missing one lists them all.
    return ok(pageOf(dangers, call, one => one.applicant === applicant && (!status || String(one.status) === status)))
  })
}
