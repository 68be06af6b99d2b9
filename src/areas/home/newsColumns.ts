/** The columns of the home tab's news. The first six are always shown, the others when the employee subscribes them. */
export interface NewsColumn {
  id: string
  title: string
  /** The column's number in the OA system. */
  getOAType: string
  fixed: boolean
}

const columns: [id: string, title: string, getOAType: string][] = [
  ['jtgstz', '集团通知', '3'],
  ['gstz', '公告通知', '1'],
  ['zxgw', '最新发文', '2'],
  ['hyjy', '会议纪要', '6'],
  ['dbcbxx', '督办催办', '8'],
  ['jyzd', '精益早读', '1017'],
  ['xxhzl', '信息化专栏', '4'],
  ['rczp', '人才招聘', '5'],
  ['zxsw', '最新收文', '7'],
  ['schyjy', '生产会议纪要', '9'],
  ['glkb', '管理看板', '10'],
  ['bgt', '质量管理', '11'],
  ['jyglzl', '精益管理', '12'],
  ['scxxpt', '生产信息', '13'],
  ['aqhb', '安全环保', '14'],
  ['dqxx', '党群信息', '15'],
  ['dqsj', '党群实践', '16'],
]

export const newsColumns: NewsColumn[] = columns.map(([id, title, getOAType], at) => ({
  id,
  title,
  getOAType,
  fixed: at < 6,
}))
