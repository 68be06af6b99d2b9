import type { clicks } from './clicks'

/** What was tapped. Menus, the home tab and the to-do list bring what they have. */
export interface TappedItem {
  serviceId?: string
  butCode?: string
  btncode?: string
  butName?: string
  title?: string
}

export interface Screen {
  to: string
  query?: Record<string, string>
}

/** A button as it is written down. Without a way (`to`, `outside` or `run`) each reader has a default of its own. */
export interface ButtonRow extends Partial<Screen> {
  title: string
  /** Its name beside another button of the same title. */
  apart?: string
  /** A page of the report server, an outside system or the CRM, found by the button's code. */
  outside?: true
  run?: keyof typeof clicks
}

export interface SafetyRow extends ButtonRow {
  second?: Screen
}

export interface ButtonConfig {
  title: string
  apart?: string
  /** Address of a picture; a button without one gets a tile made from its name. */
  icon?: string
  click?: (item: TappedItem) => unknown
  /** Leads out of the app's own screens. */
  notRecordCommon?: true
  disable?: boolean
}

export interface ReportPage {
  kind: 'form' | 'report'
  path: string
  encoding: 0 | 1 | 2
  query: string
  fragment?: string
}
