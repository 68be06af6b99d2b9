import { MapChart } from 'echarts/charts'
import { VisualMapComponent } from 'echarts/components'
import { use } from 'echarts/core'
import './geo'

use([MapChart, VisualMapComponent])
