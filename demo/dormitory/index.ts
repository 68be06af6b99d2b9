import type { Demo } from '../kit'
import { checkIns } from './checkIns'
import { passes } from './passes'
import { payments } from './payments'
import { refunds } from './refunds'
import { rent } from './rent'

/** The dormitory, its deposits, and the passes for cars. */
export default function dormitory(demo: Demo) {
  const desk = payments(demo)
  const tenancies = rent(demo, desk)
  passes(demo, desk, refunds(demo, desk))
  checkIns(demo, desk, tenancies)
}
