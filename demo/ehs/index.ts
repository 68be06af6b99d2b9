// The safety servers of the two company groups: the same calls, each with its own people, lists and records.
import type { Demo } from '../kit'
import { dictionaries } from './dictionaries'
import { reporting } from './reporting'
import { inspections } from './inspections'
import { makeState } from './state'

export function ehs(demo: Demo) {
  demo.ehs(server => {
    const state = makeState(demo, server.second)
    dictionaries(server, state)
    reporting(server, state)
    inspections(server, state)
  })
}
