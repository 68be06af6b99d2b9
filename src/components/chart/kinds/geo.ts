// The map "china", by province.
import { GeoComponent } from 'echarts/components'
import { registerMap, use } from 'echarts/core'
import china from './china.json'

use([GeoComponent])
registerMap('china', china as any)
