import { expect, test } from 'vitest'
import { toGcj02 } from './gcj02'

test.each([
  ['Shanghai', [121.5272106, 31.1774276], [121.531541859215, 31.17530398364597]],
  ['Shenzhen', [113.912316, 22.543847], [113.9171764808363, 22.540796131694766]],
  ['Beijing', [116.377817, 39.911954], [116.38404722455657, 39.91334545536069]],
  ['Paris', [2.35, 48.85], [2.35, 48.85]],
])('%s stands on the maps where they draw it', (_, seen, drawn) => {
  const { longitude, latitude } = toGcj02({ longitude: seen[0], latitude: seen[1] })
  expect([longitude, latitude]).toEqual(drawn.map(degrees => expect.closeTo(degrees, 7)))
})
