// Helpers of the CRM screens. Look-ups read the caches that the store has filled and never fetch anything.
import type { LoginIdentity } from '@/App'
import { formatDate, inDays } from '@/common/date'
import { log } from '@/common/log'
import { secure } from '@/platform/storage'
import { caches } from './caches'
import { checkCrmTokenIsValid, getCrmToken, showError } from './http'

export interface CrmFieldDict {
  filedName: string
  filedValuesList: { filedId: string; filedKey: string; filedValue: string }[]
}

/** Of the lists of employees, departments and companies, in which `baseDict2Name` looks. */
export interface CrmBaseDictEntry {
  code: string
  name: string
  id: string
}

const cached = <Row = any>(key: string): Row[] => {
  const list = caches.get<Row>(key)
  if (!list) log.info('没有缓存', key)
  return list ?? []
}

/** A code may come as a number here and as a text there. */
export const isSame = (code: unknown, other: unknown) => code != null && String(code) === String(other)

/** Finds the name of an id in one of the cached lists. */
const named = (key: string, idField: string, nameField: string) => (id: unknown) =>
  String(cached(key).find(row => isSame(row[idField], id))?.[nameField] ?? '')

// Names of codes and ids

const queryGetDictFromFieldConfig = (name: string, key = 'fieldConfig') =>
  cached<CrmFieldDict>(key).find(dict => dict.filedName === name)?.filedValuesList ?? []

function dict2Name(name: string, code: unknown, key?: string): string {
  const entry = queryGetDictFromFieldConfig(name, key).find(({ filedKey }) => isSame(filedKey, code))
  if (!entry) log.info('字典中没有', name, code)
  return entry?.filedValue ?? ''
}

const baseDict2Name = (kind: string, code: unknown) => named(`fieldBaseConfig${kind}`, 'code', 'name')(code)

const areaName = named('saleAreaList', 'areaId', 'areaName')

/** Without an id the whole list, for the pickers. */
const querySaleAreaNameById = (id?: unknown) => (id ? areaName(id) : (caches.get('saleAreaList') ?? ''))

/** The signed-in user as the login has stored it; empty when nobody ever logged in. */
const getUserInfo = (): Partial<LoginIdentity> => secure.get('qozerp_saveGlobalData') ?? {}

// Dates and texts

const dateFormats: Record<string, string> = {
  ymdhis: 'yyyy-MM-dd hh:mm:ss',
  ymd: 'yyyy-MM-dd',
  ym1: 'yyyy-MM-01',
  his: 'hh:mm:ss',
}

function getDateTimeStr(days: number, format: string): string | null {
  if (!Object.hasOwn(dateFormats, format)) return null
  return formatDate(inDays(days), dateFormats[format])
}

function yearLastMonth(yearMonth: string): string | undefined {
  if (yearMonth.length !== 6) {
    log.warn('年月参数格式有误')
    return
  }
  return formatDate(new Date(+yearMonth.slice(0, 4), +yearMonth.slice(4) - 2, 1), 'yyyyMM')
}

function departNameSimple(name: string): string {
  if (name === '市场营销部') return '其它'
  const office = /^市场营销部([一二三四五六七])处$/.exec(name)
  return office ? `${'一二三四五六七'.indexOf(office[1]) + 1}处` : name
}

function numberFormat(
  value: unknown,
  decimals = 0,
  point = '.',
  separator = ',',
  rule: 'ceil' | 'floor' | 'round' = 'ceil',
): string {
  const read = Number(String(value).replace(/[^0-9+\-Ee.]/g, ''))
  const number = Number.isFinite(read) ? read : 0
  const precision = Number.isFinite(+decimals) ? Math.abs(decimals) : 0
  let rounded = Math.round(number)
  if (precision) {
    const factor = 10 ** precision
    // Fixed before and after, so that 0.1 + 0.2 doesn't round up to the next cent.
    const whole = Math[rule](+(number * factor).toFixed(2 * precision))
    rounded = +whole.toFixed(2 * precision) / factor
  }
  const [whole, part = ''] = String(rounded).split('.')
  const grouped = whole.replace(/\B(?=(\d{3})+$)/g, separator)
  return precision ? grouped + point + part.padEnd(precision, '0') : grouped
}

const fileKinds: Record<string, string> = {
  audio: 'wav aiff pcm flac alac wma mp3 ogg aac mid m4a cda',
  compress: 'zip rar jar 7z cab tar iso',
  config: 'ini exe yml json',
  design: 'cad dwg dxf dwt',
  excel: 'xls xlsx',
  image: 'png jpg jpeg bmp gif tif psd cdr ai rif wmf emf eps svg',
  pdf: 'pdf',
  ppt: 'ppt pptx',
  txt: 'txt',
  video: 'mp4 mpeg m2v mkv rm rmvb wmv avi flv f4v mov m4v 3gp asf swf',
  word: 'doc docx',
}

function fileTypeIcon(name: string): string {
  if (!name.includes('.')) return 'unknown'
  const ending = name.slice(name.lastIndexOf('.') + 1)
  return Object.keys(fileKinds).find(kind => fileKinds[kind].split(' ').includes(ending)) ?? 'other'
}

export const crmUtil = {
  checkCrmTokenIsValid,
  getCrmToken,
  dict2Name,
  baseDict2Name,
  queryGetDictFromFieldConfig: (name: string) => queryGetDictFromFieldConfig(name),
  queryEmpNameByCode: (code: unknown) => baseDict2Name('allempid', code),
  queryEmpNameById: named('fieldBaseConfigallempid', 'id', 'name'),
  queryDeptNameByCode: (code: unknown) => baseDict2Name('alldept', code),
  querySaleDeptNameByCode: named('departmentList', 'crmDeptId', 'crmDeptName'),
  queryLinkmanNameById: named('crmLinkmanList', 'crmLinkmanId', 'linkmanName'),
  queryProjectNameById: named('crmProjectList', 'crmProjectId', 'projectName'),
  queryBaseTenderCustomerNameById: named('baseTenderCustomer', 'tenderCustomerId', 'customerName'),
  querySaleAreaNameById,
  getUserInfo,
  getDateTimeStr,
  yearLastMonth,
  departNameSimple,
  numberFormat,
  fileTypeIcon,
  showError,
}
