import { LegendComponent, TitleComponent, TooltipComponent } from 'echarts/components'
import { init, use, type EChartsCoreOption } from 'echarts/core'
import { SVGRenderer } from 'echarts/renderers'

use([SVGRenderer, LegendComponent, TitleComponent, TooltipComponent])

/** Told apart also by those who see fewer colours, and the house blue first. */
const color = ['#0d74d2', '#f2a33a', '#2fa98c', '#c2504a', '#7fb9ee', '#7a64c4', '#8d99a8', '#9c6b1e']
/** A phone has no room to spare around the axes; the legend lies below them. */
const grid = { top: 24, right: 12, bottom: 48, left: 12 }
const legend = { bottom: 0, itemWidth: 12, itemHeight: 12 }
/** Values are shown at a tap, not to a finger that only scrolls past. */
const tooltip = { triggerOn: 'click' }
/** What a slice is called has all the room beside the pie, and takes several lines where that isn't enough. */
const pie = {
  label: { fontSize: 11, lineHeight: 15, bleedMargin: 0, overflow: 'break' },
  labelLine: { length: 8, length2: 8 },
}

const kinds = import.meta.glob('./kinds/*.ts')

/** Loads the kinds of charts that an option names: each is a file of its own. */
export async function prepare({ series = [], geo }: EChartsCoreOption) {
  const names = [series].flat().map((one: any) => one.type)
  if (geo) names.push('geo')
  await Promise.all(
    [...new Set(names)].map(name => {
      const load = kinds[`./kinds/${name}.ts`]
      if (!load) throw new Error(`no charts of the kind ${name}`)
      return load()
    }),
  )
}

/** A chart in the given element; without one it is only drawn as text. */
export const start = (box: HTMLElement | null, size?: { width: number; height: number }) =>
  init(box, { color, grid, legend, tooltip, pie }, { renderer: 'svg', ssr: !box, ...size })
