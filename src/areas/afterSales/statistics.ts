// The counts of a period, which the server makes, in the fixed order in which they are shown.
import { failureText, isSuccess, rowsOf } from '@/http/outcome'
import type { ErpReply } from '@/http/reply'

export interface Count {
  name: string
  value: number | string
}

interface AfterSalesStatConfig {
  title: string
  chart: string
  /** What is counted, as the table calls it. */
  counted: string
  call: 'SHGL_xysjtj_getData' | 'SHGL_wtlxtj_getData'
  failure(reply: ErpReply): string | false
  buckets: readonly string[]
  /** The bucket of a name that isn't one itself; without one it isn't shown. */
  otherwise(name: string): string | undefined
}

export const statistics: Record<string, AfterSalesStatConfig | undefined> = {
  xysjtj: {
    title: '响应时间统计',
    chart: '反馈问题响应时间分析',
    counted: '响应时间',
    call: 'SHGL_xysjtj_getData',
    failure: reply => !rowsOf(reply) && failureText(reply),
    buckets: ['一小时以内', '两小时以内', '三小时以内', '超过三小时'],
    otherwise: name => name,
  },
  wtlxtj: {
    title: '问题类型统计',
    chart: '异常反馈问题类型分析',
    counted: '问题类型',
    call: 'SHGL_wtlxtj_getData',
    failure: reply => !isSuccess(reply) && '加载数据失败',
    buckets: [
      '立柱类',
      '千斤顶类',
      '结构件类',
      '液压系统',
      '镀层问题',
      '连接件(连接头、销轴)',
      '运输(损坏、丢失、缺件)',
      '其他',
    ],
    otherwise: name => ({ 立柱: '立柱类', 千斤顶: '千斤顶类', 结构件: '结构件类' })[name],
  },
}

export function inBuckets(
  { buckets, otherwise }: Pick<AfterSalesStatConfig, 'buckets' | 'otherwise'>,
  counts: readonly Count[],
) {
  const found = new Map<string, Count['value']>(buckets.map(name => [name, 0]))
  for (const { name, value } of counts) {
    const bucket = buckets.includes(name) ? name : otherwise(name)
    if (bucket) found.set(bucket, value)
  }
  return [...found].map(([name, value], at) => ({ index: at + 1, name, value }))
}
