import { expect, test, vi } from 'vitest'
import { prepare, start } from './draw'

const months = { xAxis: { type: 'category', data: ['一月', '二月'] }, yAxis: {} }

test.each([
  ['bar', { ...months, series: [{ type: 'bar', data: [3, 5] }] }, '二月'],
  [
    'line over bars',
    {
      ...months,
      series: [
        { type: 'bar', data: [3] },
        { type: 'line', data: [5] },
      ],
    },
    '一月',
  ],
  ['pie', { series: { type: 'pie', data: [{ name: '限售股', value: 3 }] } }, '限售股'],
  ['gauge', { series: [{ type: 'gauge', data: [{ name: '开机率', value: 70 }] }] }, '开机率'],
  [
    'radar',
    { radar: { indicator: [{ name: '缸体', max: 9 }] }, series: [{ type: 'radar', data: [{ value: [3] }] }] },
    '缸体',
  ],
  [
    'places on the map',
    {
      geo: { map: 'china' },
      series: [
        { type: 'scatter', coordinateSystem: 'geo', data: [[108.95, 34.28]], label: { show: true, formatter: '西安' } },
      ],
    },
    '西安',
  ],
  [
    'map',
    { series: [{ type: 'map', map: 'china', label: { show: true }, data: [{ name: '陕西', value: 3 }] }] },
    '陕西',
  ],
])('draws a %s chart', async (_, option, text) => {
  const complaints = vi.spyOn(console, 'error')
  await prepare(option)
  const chart = start(null, { width: 600, height: 400 })
  chart.setOption(option)
  expect(chart.renderToSVGString()).toContain(text)
  expect(complaints).not.toHaveBeenCalled()
})
