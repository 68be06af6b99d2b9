// The safety servers of the two company groups: the same calls, each with its own people, lists and records.
import type { Demo } from '../kit'
import { dictionaries } from './dictionaries'
import { reporting } from './reporting'
import { handling } from './handling'
import { inspections } from './inspections'
import { ledger } from './ledger'
import { past } from './past'
import { permits } from './permits'
import { reviews } from './reviews'
import { riskAudits } from './riskAudits'
import { riskCodes, sitePhotos } from './site'
import { staffRecords } from './staffRecords'
import { stateOf } from './state'
import { inspectionsOf } from './tasks'

export default function ehs(demo: Demo) {
  const uploads = sitePhotos(demo)
  demo.ehs(server => {
    const state = stateOf(demo, server)
    const tasks = inspectionsOf(state)
    past(state)
    dictionaries(server, state)
    const file = reporting(server, state, tasks.riskPoints)
    const waiting = handling(server, state)
    inspections(server, state, tasks, uploads, file)
    const reviewed = reviews(server, state, tasks, demo.settings.holidayApproverEmpNo || demo.people[0].employeeNo)
    ledger(server, state, tasks)
    const audits = riskAudits(server, state, tasks)
    staffRecords(server, state)
    const permitted = permits(server, state)
    // The ERP server counts for the first company group.
    if (server.second) return
    demo.count('WFZYH', waiting.records)
    demo.count('YHYQSH', waiting.extensions)
    demo.count('WDXJRW', userId => tasks.counts('risk', userId).noComplete)
    demo.count('JJRYQSQ', reviewed.extensions)
    demo.count('FXSH', audits.waiting)
    demo.count('WDGWZF', permitted.waiting)
  })
  riskCodes(demo)
}
