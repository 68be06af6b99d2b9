// Who may operate special equipment, and how healthy people are at work.
import { daysAgo, momentAgo, ehsOk, ehsRefuse, type EhsServer } from '../kit'
import type { EhsState } from './state'

/** Kinds of certificates, each with the works that it allows. */
const kinds: Record<string, string[]> = {
  电工作业: ['低压电工', '高压电工'],
  焊接与热切割作业: ['熔化焊接与热切割', '压力焊'],
  起重机作业: ['桥式起重机司机', '起重机指挥'],
  场内专用机动车辆作业: ['叉车司机'],
}
/**
 * The id joins the places of kind and work, both counted from 1: 起重机指挥 is second in the third
 * kind, so 32. The certificates below refer to these ids, so new kinds and works belong at the end
 * of their lists.
 */
const types = Object.entries(kinds).flatMap(([workType, works], kind) =>
  works.map((name, at) => ({ workType, name, kind: String(kind + 1), id: `${kind + 1}${at + 1}` })),
)

// Who holds it, for what, since how many days, and its status: 1 to be checked, 2 checked anew, 3 in force.
type Certificate = [userId: string, type: string, approved: number, status: number, remarks?: string]
/**
 * One person may hold several, as 100110 does with 31 and 41. The place in the list becomes the
 * certificate's id.
 */
const firstCertificates: Certificate[] = [
  ['100110', '31', 400, 3],
  ['100102', '11', 900, 2, '复审材料已提交'],
  ['100109', '21', 120, 3],
  ['100113', '32', 35, 1],
  ['100110', '41', 700, 3],
]
const secondCertificates: Certificate[] = [
  ['105106', '12', 380, 3],
  ['105111', '11', 1000, 2, '复审材料已提交'],
  ['105110', '41', 60, 3],
]

type Health = [userId: string, occupation: string, diseases: string, ago: number]
const firstHealth: Health[] = [
  ['100109', '车工', '无', 40],
  ['100110', '铣工', '噪声性听力损失（轻度）', 75],
  ['100113', '车工', '无', 130],
]
const secondHealth: Health[] = [
  ['105115', '电镀工', '职业性接触性皮炎', 20],
  ['105110', '装配工', '无', 90],
]

/**
 * Builds the records once, when the server is set up; the handlers only read them. The state must
 * be that of the same server, since people and units are looked up in it.
 */
export function staffRecords(server: EhsServer, { second, unit, person, nameOf }: EhsState) {
  server.on('ehsDictionaryInterfaceGetehsOperationTypeList', ({ data }) =>
    data.parentId === '0'
      ? Object.keys(kinds).map((certificateTypeName, at) => ({ id: String(at + 1), certificateTypeName }))
      : types.filter(({ kind }) => kind === data.parentId).map(({ id, name }) => ({ id, certificateTypeName: name })),
  )

  const certificates = (second ? secondCertificates : firstCertificates).map(
    ([userId, typeId, approved, status, remarks = ''], at) => {
      // A type id that `types` lacks would throw below, at the start and not on a request.
      const type = types.find(({ id }) => id === typeId)!
      // The holder must be known here with at least a company and a department, because both names
      // are read unchecked.
      const [companyId, factoryId] = person(userId)!.path
      return {
        id: String(at + 1),
        userId,
        userName: nameOf(userId),
        securityCertificateNo: `T14${second ? 5 : 1}${userId}${typeId}`,
        approvalDate: momentAgo(approved, '00:00:00'),
        reviewDate: `${daysAgo(approved - 1460)} 00:00:00`,
        companyId,
        companyName: unit(companyId)!.deptName,
        factoryId,
        factoryName: unit(factoryId)!.deptName,
        workType: type.workType,
        gender: at % 3 === 2 ? 2 : 1,
        status,
        specialEquipmentType: type.kind,
        specialEquipmentSonType: typeId,
        specialEquipmentSonTypeName: type.name,
        remarks,
      }
    },
  )
  const conditions = [
    'companyId',
    'factoryId',
    'userId',
    'specialEquipmentType',
    'specialEquipmentSonType',
    'status',
  ] as const
  server.on('ehsEquipmentInspectionList', ({ data }) => {
    if (!person(data.loginUserId)) return ehsRefuse('用户不存在')
    // An empty or absent field doesn't narrow the list. Status is a number here and text in the
    // request, hence String. In the first group, type 3 with status 3 leaves only the certificate
    // of type 31.
    return certificates.filter(one => conditions.every(field => !data[field] || String(one[field]) === data[field]))
  })
  // `code` is the id by which the next handler finds the full certificate. 100110 gets codes 1 and
  // 5; somebody without certificates gets an empty list, not a refusal.
  server.on('getBase_info', ({ data }) =>
    ehsOk.rows(
      certificates
        .filter(({ userId }) => userId === data.userId)
        .map(({ id, specialEquipmentSonTypeName, securityCertificateNo, reviewDate }) => ({
          code: id,
          specialEquipmentSonTypeName,
          securityCertificateNo,
          reviewDate,
        })),
    ),
  )
  server.on(
    'ehsEquipmentInspectionGetquipmentById',
    ({ query }) => certificates.find(({ id }) => id === query.id) ?? ehsRefuse('证书不存在'),
  )

  // An unknown holder would get an empty name here, whereas the certificates above would throw.
  const health = (second ? secondHealth : firstHealth).map(([userId, occupation, occupationDiseases, ago], at) => ({
    id: String(at + 1),
    userId,
    userName: nameOf(userId),
    occupation,
    occupationDiseases,
    createTime: momentAgo(ago, '14:30:00'),
  }))
  server.on('ehsOccuHealth', () => ehsOk.rows(health))
  server.on('selectById', ({ query }) => {
    const found = health.find(({ id }) => id === query.id)
    // Even a single record is sent as a list of one row.
    return found ? ehsOk.rows([found]) : ehsRefuse('档案不存在')
  })
}
