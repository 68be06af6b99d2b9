// What counts as success differs from screen to screen, on purpose: each names its rule.
import type { AuxReply, EhsReply, ErpReply, Transport } from './reply'

export const took = {
  /** The server answered, whatever it says. */
  state: (reply: Transport) => reply._state === 1,
  /** The ERP's usual success. */
  erp: (reply: ErpReply) => reply._state === 1 && reply.returnCode === '0',
  /** The code alone, "0" or another that an endpoint uses. */
  returnCode: (reply: ErpReply, code = '0') => reply.returnCode === code,
  /** An EHS or training envelope that says success. */
  code: (reply: EhsReply) => reply._state === 1 && String(reply.code) === '0',
  /** An endpoint that has no word for success: all but a refusal. */
  unrefused: ({ _state, code, returnCode }: EhsReply & ErpReply) =>
    _state === 1 && Number(code ?? returnCode ?? 0) === 0,
  /** An endpoint with codes of its own: whatever comes, it was taken, unless a message says what went wrong. */
  unlessTold: (reply: EhsReply & ErpReply): boolean =>
    took.state(reply) && (!(reply.msg || reply.returnMessage) || took.unrefused(reply)),
  aux: (reply: AuxReply) => reply._state === 1 && reply.success === true,
}

/** The rows of a good reply; none for a failed one. */
export const erpBeans = <Row>(reply: ErpReply<Row>) => (took.erp(reply) ? (reply.beans ?? []) : undefined)
/** The rows of an ERP endpoint that sends them whenever all is well. */
export const sentBeans = <Row>(reply: ErpReply<Row>) => (took.state(reply) ? (reply.beans ?? undefined) : undefined)
/** The rows of an ERP endpoint whose code doesn't count: whatever comes is shown, and without a row a code can refuse. */
export const anyBeans = <Row>(reply: ErpReply<Row>) =>
  erpBeans(reply) ?? (reply.beans?.length || took.unrefused(reply) ? sentBeans(reply) : undefined)
/** The one record of an endpoint that may leave its code out. */
export function anyRecord<Row>(reply: ErpReply<Row>): Row[] | undefined {
  const record = reply.object ?? reply.bean
  return took.unrefused(reply) && record ? [record] : undefined
}
/** The one record of a good reply, in either of its places. */
export function erpRecord<Row>(reply: ErpReply<Row>): Row[] | undefined {
  const record = reply.object ?? reply.bean
  return took.erp(reply) && record ? [record] : undefined
}
export const ehsRows = <Row>(reply: EhsReply<Row>) => (took.state(reply) ? reply.rows : undefined)
/** Of an EHS endpoint that sends the list alone. */
export const bareRows = <Row>(reply: EhsReply) => (Array.isArray(reply) ? (reply as Row[]) : undefined)

/** The server's own words, or the screen's where it has none; without these, why no answer came. */
export const failureText = (
  reply: Partial<ErpReply & EhsReply & AuxReply>,
  fallback = reply._errMsg || '请求失败',
): string => reply.returnMessage || reply.msg || reply.message || fallback
