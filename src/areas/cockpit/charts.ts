// The shapes in which figures are drawn here, as options of `chart`.
import type { EChartsCoreOption } from 'echarts/core'
import { crmConfig } from '@/areas/crm/config'
import { sumOf, toNumber } from '@/common/numbers'

const { fill, fontSize } = crmConfig.g2Legend.text.style

/** Where the groups are named. */
const legends = {
  top: { legend: { top: 0, left: 'center' }, grid: { top: 32, bottom: 0 } },
  topLeft: { legend: { top: 0, left: 0 }, grid: { top: 32, bottom: 0 } },
  left: {
    legend: { type: 'plain', orient: 'vertical', left: 0, top: 'middle', padding: 0 },
    grid: { top: 16, left: 52, bottom: 0 },
  },
  bottom: { legend: { bottom: 0, left: 'center' }, grid: { top: 16, bottom: 26 } },
}

interface Look {
  colors?: string[]
  legend?: keyof typeof legends
  legendSize?: number
  /** Below the names. */
  title?: string
}

/** A chart's option; false when there is nothing to draw. */
export type Drawing = EChartsCoreOption | false

/** What is known of each name in each group. */
export interface Spread {
  names: string[]
  groups: { name: string; data: (number | null)[] }[]
}

const distinct = (texts: readonly string[]) => [...new Set(texts)]
export const monthName = (month: unknown) => `${Number(month)}月`
const monthNo = (name: string) => Number(name.replace('月', ''))

/** Rows with one name and group are added up. Names keep the order of the rows, but months that of the year. */
export function spread<Row extends object>(
  rows: readonly Row[],
  nameOf: (row: Row) => string,
  groupOf: (row: Row) => string,
  field: keyof Row,
  names = distinct(rows.map(nameOf)),
): Spread {
  if (names.every(name => /^\d+月$/.test(name))) names.sort((one, other) => monthNo(one) - monthNo(other))
  const groups = distinct(rows.map(groupOf)).map(group => {
    const own = rows.filter(row => groupOf(row) === group)
    const data = names.map(name => {
      const found = own.filter(row => nameOf(row) === name)
      return found.length ? sumOf(found, field) : null
    })
    return { name: group, data }
  })
  return { names, groups }
}

/** A value for a narrow place: large ones go without their fraction. */
const brief = (value: unknown) => {
  const number = toNumber(value) || 0
  return String(Math.abs(number) >= 100 ? Math.round(number) : Number(number.toFixed(2)))
}

const sum = (values: readonly number[]) => values.reduce((all, value) => all + value, 0)
const small = { fontSize: 10 }
const valueAxis = { type: 'value', axisLabel: small }

/** All names are shown; long ones take several lines. A server may send none. */
const nameAxis = (names: readonly (string | null)[], title?: string) => ({
  type: 'category',
  data: names.map(name => name ?? ''),
  axisTick: { show: false },
  axisLine: { lineStyle: { color: '#e3e8ec', width: 1 } },
  axisLabel: {
    fontSize: names.length > 9 ? 9 : 10,
    color: fill,
    interval: 0,
    ...(names.some(name => name && name.length > 3) && { width: Math.floor(240 / names.length), overflow: 'break' }),
  },
  ...(title && { name: title, nameLocation: 'middle', nameTextStyle: { ...small, color: fill } }),
})

function frame({ names }: Spread, { colors, legend: place = 'top', legendSize = fontSize, title }: Look) {
  const { legend, grid } = legends[place]
  return {
    ...(colors && { color: colors }),
    legend: { type: 'scroll', ...legend, textStyle: { color: fill, fontSize: legendSize } },
    // The axes' own texts lie inside.
    grid: { left: 0, right: 0, ...grid, outerBoundsMode: 'same' },
    tooltip: { trigger: 'axis', axisPointer: { type: 'shadow' }, confine: true },
    xAxis: nameAxis(names, title),
    yAxis: valueAxis,
  }
}

const bars = ({ groups }: Spread, more: object | false = {}) =>
  groups.map(group => ({ type: 'bar', barMaxWidth: 28, barGap: 0, ...group, ...more }))

/** Columns side by side. */
export const columns = (figures: Spread, look: Look = {}) => ({ ...frame(figures, look), series: bars(figures) })

/** A column per name, with its value. */
export const singleColumns = (figures: Spread, look: Look) => ({
  ...frame(figures, look),
  series: bars(figures, { label: { show: true, position: 'top', ...small } }),
})

const inUnit = (unit: string) => ({ valueFormatter: (value: unknown) => (value == null ? '-' : `${value}${unit}`) })

export const lines = (figures: Spread, look: Look, unit = '') => ({
  ...frame(figures, look),
  yAxis: { ...valueAxis, axisLabel: { ...small, formatter: `{value}${unit}` } },
  series: figures.groups.map(group => ({ type: 'line', ...group, tooltip: inUnit(unit) })),
})

/**
 * Columns, and above them a line with the share of each name, in percent on an axis of its own. The columns take the lower
 * two thirds, so that the values of both can be read.
 */
export function columnsWithShares(figures: Spread, shares: readonly number[], look: Look & { stacked?: boolean }) {
  const { names, groups } = figures
  const heights = names.map((_, at) => groups.map(({ data }) => data[at] ?? 0))
  const highest = Math.max(...heights.map(own => (look.stacked ? sum(own) : Math.max(...own)))) || 1
  const most = Math.max(...shares) || 1
  // Only parts that are high enough have room for their value.
  const formatter = ({ value }: { value: number }) => (value > highest * 0.07 ? brief(value) : '')
  const stacked = { stack: 'all', barCategoryGap: '8%', label: { show: true, fontSize: 9, formatter } }
  const crowded = names.length > 6
  return {
    ...frame(figures, look),
    yAxis: [
      {
        ...valueAxis,
        max: highest * 1.5,
        splitLine: { showMaxLine: false },
        axisLabel: { ...small, showMaxLabel: false },
      },
      {
        ...valueAxis,
        min: -2.6 * most,
        max: 1.2 * most,
        splitLine: { show: false },
        axisLabel: { ...small, showMaxLabel: false, formatter: (value: number) => (value < 0 ? '' : `${value}%`) },
      },
    ],
    series: [
      ...bars(figures, look.stacked && stacked),
      {
        type: 'line',
        name: '比例',
        tooltip: inUnit('%'),
        yAxisIndex: 1,
        // Neighbours have their texts on different sides.
        data: shares.map((value, at) => ({ value, label: { position: crowded && at % 2 ? 'bottom' : 'top' } })),
        lineStyle: { width: 1 },
        label: { show: true, fontSize: 9, formatter: '{c}%' },
      },
    ],
  }
}

/** A part of the whole in percent; of nothing it is none. */
export const share = (part: number, whole: number) => (whole ? Number(((100 * part) / whole).toFixed(2)) : 0)
