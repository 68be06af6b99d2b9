// The after-sales service: the mines report what is broken, the service reviews it and sends an engineer.
import type { Demo } from '../kit'
import { bindings } from './bindings'
import { customers } from './customers'
import { mine } from './mine'
import { repairOrders } from './orders'

export default function afterSales(demo: Demo) {
  customers(demo)
  const orders = repairOrders(demo)
  mine(demo, orders)
  bindings(demo)
}
