// The charts of the cockpit alone: where orders come from, and the last years.
import { toNumber } from '@/common/numbers'
import { places } from './places'

export interface AreaRow {
  areaCode: string
  areaCodeDesc: string
  monthBbMoneys: number | string
}

/** An area has a point when a place is named exactly so. */
export const pointsOf = (rows: readonly AreaRow[]) =>
  rows.flatMap(({ areaCodeDesc: name, monthBbMoneys }) =>
    Object.hasOwn(places, name) ? [{ name, value: [...places[name], toNumber(monthBbMoneys) || 0] }] : [],
  )

export function orderMap(rows: readonly AreaRow[], unit: string) {
  const points = {
    type: 'scatter',
    name: '订货额',
    coordinateSystem: 'geo',
    data: pointsOf(rows).map(point => ({ ...point, tooltip: { formatter: `{b} : ${point.value[2]}${unit}` } })),
    tooltip: { show: true, position: 'top' },
    label: { position: 'right', formatter: '{b}' },
    emphasis: { label: { show: true, color: '#000', textBorderColor: '#fff', textBorderWidth: 2 } },
  }
  return {
    tooltip: { trigger: 'item', confine: true },
    geo: {
      map: 'china',
      top: 0,
      bottom: 0,
      // The points tell something, the provinces don't.
      tooltip: { show: false },
      itemStyle: { areaColor: '#0084cf', borderColor: '#fff' },
      emphasis: { itemStyle: { areaColor: '#006be4' }, label: { show: false } },
    },
    series: [
      // A finger hits a point from beside it too, but a point itself never means its neighbour.
      { ...points, symbolSize: 28, itemStyle: { color: 'transparent' } },
      { ...points, symbolSize: 8, itemStyle: { color: '#fff', opacity: 1 } },
    ],
  }
}

export interface YearRow {
  yyear: number | string
  contractMoney: number | string
  returnMoney: number | string
}

export function yearColumns(
  rows: readonly YearRow[],
  field: 'contractMoney' | 'returnMoney',
  name: string,
  unit: string,
) {
  const data = rows.map(row => toNumber(row[field]) || 0)
  // The figures lean to the right above their columns, at five pixels a letter.
  const room = 10 + Math.max(0, ...data.map(value => String(value).length)) * 5 * Math.SQRT1_2
  return {
    tooltip: { trigger: 'axis', formatter: `{b}{a} : {c}${unit}`, confine: true },
    legend: { show: false },
    grid: { top: room, left: 0, right: Math.max(0, room - 24), bottom: 0, outerBoundsMode: 'same' },
    xAxis: {
      type: 'category',
      data: rows.map(({ yyear }) => String(yyear).slice(0, 4)),
      axisLabel: { interval: 0, rotate: 45, fontSize: 9, margin: 4 },
    },
    yAxis: { type: 'value', axisLabel: { fontSize: 9 } },
    series: [
      {
        type: 'bar',
        name,
        data,
        barWidth: 18,
        itemStyle: { color: '#0084cf' },
        label: {
          show: true,
          position: 'top',
          rotate: 45,
          align: 'left',
          verticalAlign: 'middle',
          fontSize: 9,
          color: '#000',
        },
      },
    ],
  }
}
