// The after-sales service: the mines report what is broken, the service reviews it and sends an engineer.
import type { Demo } from '../kit'
import { bindings } from './bindings'
import { cases } from './cases'
import { customers } from './customers'
import { feedbacks } from './feedbacks'
import { mine } from './mine'
import { repairOrders } from './orders'
import { qualityDangers } from './qualityDangers'

export default function afterSales(demo: Demo) {
  const sites = customers(demo)
  const orders = repairOrders(demo)
  mine(demo, orders)
  cases(demo, orders, feedbacks(demo, orders, sites))
  bindings(demo)
  qualityDangers(demo)
}
