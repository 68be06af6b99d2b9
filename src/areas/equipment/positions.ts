import type { ExceptionType, Outcome, ProcessMode, SpotCheckItem } from './records'

/** An item on the check page, with what the user enters about it. */
export interface OpenItem extends SpotCheckItem {
  processMode?: ProcessMode
  exceptionType?: ExceptionType
  exceptionContent: string
  /** The exception or repair order was taken, but not yet the item's result. */
  filed?: { outcome: Outcome; exceptionId?: string }
}

export interface Position {
  title: string
  items: OpenItem[]
  /** One of its items needs a photo. */
  photo: boolean
}

/** Whether it needs a photo even when it is in order. */
export const needsPhoto = ({ noPic }: SpotCheckItem) => String(noPic) !== '0'

/** The items by the place on the machine: numbered places first, the others as they come. */
export function positionsOf(items: readonly SpotCheckItem[]): Position[] {
  // The keys of a plain record have exactly this order.
  const groups: Record<string, OpenItem[]> = Object.create(null)
  for (const item of items) (groups[item.position] ??= []).push({ ...item, exceptionContent: '' })
  return Object.entries(groups).map(([title, items]) => ({
    title,
    items,
    photo: items.some(needsPhoto),
  }))
}

export const isDone = ({ items }: Position) => items.every(({ recordId }) => recordId)
