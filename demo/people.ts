// The people of the demo companies: one roster for every server. Everybody is named by what they do.

export type CompanyCode = '100' | '105' | '125'

export interface Company {
  code: CompanyCode
  dataSource: string
  name: string
}

export const companies: Company[] = [
  { code: '100', dataSource: 'dataSource1', name: '集团公司' },
  { code: '105', dataSource: 'dataSource3', name: '液压电控' },
  { code: '125', dataSource: 'dataSource4', name: '供销公司' },
]

/** A unit of the organisation; level 1 company, 2 department, 3 work area, 4 work group. */
export interface Unit {
  deptId: string
  deptName: string
  deptLevel: '1' | '2' | '3' | '4'
  parentId: string
}

export const units: Unit[] = [
  { deptId: '100', deptName: '集团公司', deptLevel: '1', parentId: '0' },
  { deptId: '10001', deptName: '信息部', deptLevel: '2', parentId: '100' },
  { deptId: '10002', deptName: '安全环保部', deptLevel: '2', parentId: '100' },
  { deptId: '10003', deptName: '人力资源部', deptLevel: '2', parentId: '100' },
  { deptId: '10004', deptName: '财务部', deptLevel: '2', parentId: '100' },
  { deptId: '10005', deptName: '机加工厂', deptLevel: '2', parentId: '100' },
  { deptId: '10006', deptName: '后勤服务部', deptLevel: '2', parentId: '100' },
  { deptId: '10007', deptName: '质量部', deptLevel: '2', parentId: '100' },
  { deptId: '10008', deptName: '澜栖公司', deptLevel: '2', parentId: '100' },
  { deptId: '1000501', deptName: '车工工区', deptLevel: '3', parentId: '10005' },
  { deptId: '1000502', deptName: '铣工工区', deptLevel: '3', parentId: '10005' },
  { deptId: '100050101', deptName: '车工一班', deptLevel: '4', parentId: '1000501' },
  { deptId: '100050102', deptName: '车工二班', deptLevel: '4', parentId: '1000501' },
  { deptId: '105', deptName: '液压电控', deptLevel: '1', parentId: '0' },
  { deptId: '10501', deptName: '安全环保部', deptLevel: '2', parentId: '105' },
  { deptId: '10502', deptName: '设备部', deptLevel: '2', parentId: '105' },
  { deptId: '10503', deptName: '液压分厂', deptLevel: '2', parentId: '105' },
  { deptId: '10504', deptName: '售后服务部', deptLevel: '2', parentId: '105' },
  { deptId: '1050301', deptName: '装配工区', deptLevel: '3', parentId: '10503' },
  { deptId: '1050302', deptName: '电镀工区', deptLevel: '3', parentId: '10503' },
  { deptId: '105030101', deptName: '装配一班', deptLevel: '4', parentId: '1050301' },
  { deptId: '105030102', deptName: '装配二班', deptLevel: '4', parentId: '1050301' },
  { deptId: '125', deptName: '供销公司', deptLevel: '1', parentId: '0' },
  { deptId: '12501', deptName: '采购部', deptLevel: '2', parentId: '125' },
  { deptId: '12502', deptName: '销售部', deptLevel: '2', parentId: '125' },
  { deptId: '12503', deptName: '仓储部', deptLevel: '2', parentId: '125' },
  { deptId: '1250301', deptName: '原料库', deptLevel: '3', parentId: '12503' },
]

export interface Person {
  employeeNo: string
  name: string
  /** What the person does: the name by which the demo's flows find them. */
  job: string
  company: CompanyCode
  /** The department (level 2) and, for people of a factory, the work area and group. */
  deptNo: string
  workAreaId: string
  groupId: string
  officeTel: string
  isAdmin: boolean
  password: string
}

export const everybodysPassword = 'demo1234'

// Number, name, job, department, work area, group. Whoever needs a further role adds a line here.
const rows: [string, string, string, string, string?, string?][] = [
  ['100001', '管理员', '系统管理员', '10001'],
  ['100002', '张伟', '普通员工', '10503', '1050301', '105030101'],

  // Group company
  ['100101', '李安全', '安全员', '10002'],
  ['100102', '王整改', '整改人', '10005', '1000501', '100050101'],
  ['100103', '赵验收', '验收人', '10005', '1000501'],
  ['100104', '孙厂长', '部门负责人', '10005'],
  ['100105', '周审批', '审批人', '10004'],
  ['100106', '吴复审', '分管领导', '10001'],
  ['100107', '郑人事', '劳资员', '10003'],
  ['100108', '冯会计', '会计', '10004'],
  ['100109', '陈车工', '操作工', '10005', '1000501', '100050102'],
  ['100110', '韩铣工', '操作工', '10005', '1000502'],
  // Safety education goes from the company to the department to the group.
  ['100111', '戚培训', '公司培训员', '10002'],
  ['100112', '谢培训', '部门培训员', '10005'],
  ['100113', '邹班长', '班组长', '10005', '1000501', '100050101'],
  ['100114', '喻学徒', '新员工', '10005', '1000501', '100050101'],
  ['100121', '柏宿管', '宿舍管理员', '10006'],
  ['100122', '水食堂', '食堂管理员', '10006'],
  ['100123', '窦车管', '车辆管理员', '10006'],
  ['100124', '章司机', '司机', '10006'],
  ['100131', '云质量', '质量员', '10007'],
  // After-sales service of the group company; hydraulics has its own.
  ['100141', '苏工程', '售后工程师', '10008'],
  ['100142', '潘工程', '售后工程师', '10008'],
  ['100143', '葛审核', '售后审核员', '10008'],
  ['100144', '奚经理', '售后经理', '10008'],

  // Hydraulics
  ['105101', '钱安全', '安全员', '10501'],
  ['105102', '杨整改', '整改人', '10503', '1050301', '105030101'],
  ['105103', '朱验收', '验收人', '10503', '1050301'],
  ['105104', '秦厂长', '部门负责人', '10503'],
  ['105105', '许审批', '审批人', '10501'],
  ['105106', '何维修', '维修工', '10502'],
  ['105107', '吕设备', '设备主管', '10502'],
  ['105108', '施工程', '售后工程师', '10504'],
  ['105109', '孔审核', '售后审核员', '10504'],
  ['105110', '曹装配', '操作工', '10503', '1050301', '105030102'],
  ['105111', '范维修', '维修工', '10502'],
  ['105112', '彭主任', '维修主任', '10502'],
  ['105113', '郎工长', '工区主任', '10503', '1050301'],
  ['105114', '鲁工长', '工区主任', '10503', '1050302'],
  ['105115', '韦电镀', '操作工', '10503', '1050302'],
  ['105116', '昌采购', '采购员', '10502'],
  ['105117', '马工程', '售后工程师', '10504'],
  ['105118', '苗培训', '公司培训员', '10501'],
  ['105119', '花培训', '部门培训员', '10503'],
  ['105120', '方班长', '班组长', '10503', '1050301', '105030101'],
  ['105121', '袁学徒', '新员工', '10503', '1050301', '105030101'],

  // Supply and sales
  ['125101', '严安全', '安全员', '12501'],
  ['125102', '华采购', '采购员', '12501'],
  ['125103', '金主管', '部门负责人', '12501'],
  ['125104', '魏销售', '销售员', '12502'],
  ['125105', '陶仓管', '仓库管理员', '12503', '1250301'],
  ['125106', '姜司机', '司机', '12503'],
  ['125107', '俞销售', '销售员', '12502'],
  ['125108', '任经理', '销售经理', '12502'],
  ['125111', '蒋北方', '销售员', '12502'],
  ['125112', '沈西北', '销售员', '12502'],
  ['125113', '韩华东', '销售员', '12502'],
  ['125114', '杨海外', '销售员', '12502'],
]

/** A fresh roster; each server start has its own, so a changed password ends with it. */
export function makePeople(): Person[] {
  return rows.map(([employeeNo, name, job, deptNo, workAreaId = '', groupId = '']) => ({
    employeeNo,
    name,
    job,
    company: deptNo.slice(0, 3) as CompanyCode,
    deptNo,
    workAreaId,
    groupId,
    officeTel: '13800' + employeeNo.replace(/^1000/, '0000'),
    isAdmin: employeeNo === '100001',
    password: everybodysPassword,
  }))
}

export const unitName = (id: string) => units.find(unit => unit.deptId === id)?.deptName ?? ''

/** Everybody is known in the group's database and in their own company's; the first two in all of them. */
export const worksIn = (person: Person, company: string) =>
  company === '100' || company === person.company || person.employeeNo <= '100002'

/** Most people clock in by phone at the works' gate and on duty outside. "0" is at the gate only, "1" outside only. */
const checkIns: Record<string, string> = { 操作工: '0', 售后工程师: '1', 司机: '' }

/** The user record of the login reply. */
export function loginUser(person: Person, company: string) {
  return {
    employeeNo: person.employeeNo,
    name: person.name,
    password: person.password,
    deptNo: person.deptNo,
    deptName: unitName(person.deptNo),
    officeTel: person.officeTel,
    companyCode: company,
    factoryId: person.deptNo,
    workId: person.deptNo,
    // Where the phone may clock in: the works' gate, inside 500 m or beyond 2 km.
    dkType: checkIns[person.job] ?? '2',
    dkJd: '112.549248',
    dkWd: '37.857014',
    dkBj: '500',
    dkWj: '2000',
    dkAddress: '禾杉岭工业园',
  }
}
