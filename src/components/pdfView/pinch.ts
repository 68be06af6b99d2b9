export interface Point {
  clientX: number
  clientY: number
}

const apart = ([a, b]: Point[]) => Math.hypot(a.clientX - b.clientX, a.clientY - b.clientY)

/** Where two fingers went down and where they left: 1 is a step nearer, -1 a step away; one finger changes nothing. */
export const pinchStep = (start: Point[], end: Point[]) =>
  start.length < 2 || end.length < 2 ? 0 : Math.sign(apart(end) - apart(start))
