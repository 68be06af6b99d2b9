// The safety servers of the two company groups: the same calls, each with its own people, lists and records.
import type { Demo } from '../kit'
import { dictionaries } from './dictionaries'
import { reporting } from './reporting'
import { handling } from './handling'
import { inspections } from './inspections'
import { ledger } from './ledger'
import { past } from './past'
import { stateOf } from './state'

export default function ehs(demo: Demo) {
  demo.ehs(server => {
    const state = stateOf(demo, server)
    past(state)
    dictionaries(server, state)
    reporting(server, state)
    const waiting = handling(server, state)
    inspections(server, state)
    ledger(server, state)
    // The ERP server counts for the first company group.
    if (server.second) return
    demo.count('WFZYH', waiting.records)
    demo.count('YHYQSH', waiting.extensions)
  })
}
