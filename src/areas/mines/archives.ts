// What the after-sales service keeps of each mine: under which contracts it is served, what was delivered to it, and the
// faces that it works. The server sends null for what is empty.
import { linesOf, meaning } from '@/areas/crm/lines'
import { redirectTo, route } from '@/common/nav'

export interface CrmCoalmine {
  coalmineId: string
  coalmineName: string
  asAreaName?: string
}

export interface CrmServiceDoc {
  asServiceId: string
  customerId: string
  customerName: string
  coalmineId: string
  coalmineName: string
  contractNo: string
  serviceNo: string
  serviceName: string
  projectNo: string
  asWorkName: string
  asEmployeeName: string
  asType: string
}

export interface CrmDevicedoc {
  asDevicedocId: string
  compId: string
  deviceNo: string
  deviceModel: string
  coalmineId: string
  coalmineName: string
  serviceName: string
  /** The construction number. */
  orderId: string
  levelFaDate: string
  putintoDate: string
  lastPutintoDate: string
  expireDate: string
  [field: string]: any
}

/** After a change the mine's page takes the place of the form. */
export const showMine = ({ coalmineId, coalmineName }: Pick<CrmCoalmine, 'coalmineId' | 'coalmineName'>) =>
  redirectTo(route('/pages/crm/business/servDoc/coalDetail', { coalmineId, coalmineName }))

export const serviceRows = linesOf<CrmServiceDoc>([
  ['客户名称', 'customerName'],
  ['终端用户名称', 'coalmineName'],
  ['合同号', 'contractNo'],
  ['服务档案编号', 'serviceNo'],
  ['服务档案名称', 'serviceName'],
  ['项目号', 'projectNo'],
  ['售后负责部门', 'asWorkName'],
  ['售后负责人', 'asEmployeeName'],
  ['类型', 'asType', meaning('order_class')],
])

export const deviceRows = linesOf<CrmDevicedoc>([
  ['设备编号', 'deviceNo'],
  ['设备型号', 'deviceModel'],
  ['工作面', 'workfieldName'],
  ['终端名称', 'coalmineName'],
  ['服务档案', 'serviceName'],
  ['数量', 'deviceLength'],
  ['出厂日期', 'levelFaDate'],
  ['首批到矿日期', 'putintoDate'],
  ['末批到矿日期', 'lastPutintoDate'],
  ['设备分类1', 'deviceClass1', meaning('device_class1')],
  ['设备分类2', 'deviceClass2', meaning('device_class2')],
  ['合同号', 'contractCode'],
  ['建档人', 'archivesPeople'],
  ['建档日期', 'archivesDate'],
  ['试采时间', 'tryProductionDate'],
  ['质保到期时间', 'expireDate'],
  ['售后负责人', 'asEmployeeName'],
  ['售后负责部门', 'asWorkName'],
  ['备注', 'notes'],
  ['施工号', 'orderId'],
])
