// What a reply means. A call whose success the screen has to examine is judged by `isSuccess`; any other by `isTaken` when it
// changes something, and by `isReadable` when it reads a record.
import type { Once } from '@/platform/tries'
import { bare, replyOf, type AuxReply, type EhsReply, type ErpReply, type RequestResult } from './reply'

type Reply<Row = any> = RequestResult &
  Partial<Omit<ErpReply<Row> & EhsReply<Row> & AuxReply<Row[]>, keyof RequestResult>>

/** All is well also without a code, and where a server says 200 or "000000". */
export const isFine = (code: unknown) => [0, 200].includes(Number(code ?? 0))

const codeOf = ({ success, returnCode, code }: Reply) => (success === false ? 500 : (returnCode ?? code))

/** A yes, which some servers write as a text; so "false" is none. */
export const isYes = (flag: unknown) => ['true', '1'].includes(String(flag))

/** The server answered, whatever it says. */
export const isAnswered = (reply: RequestResult) => reply._state === 1

const rowsIn = (reply: Reply) =>
  ([reply, reply.beans, reply.rows, reply.list, reply.result] as unknown[]).find(Array.isArray)

/** The server says in its own way that all is well. Some say it by sending rows, without a code. */
export const isSuccess = (reply: Reply) =>
  isAnswered(reply) && (reply.success ?? String(reply.returnCode ?? reply.code ?? (rowsIn(reply) && 0)) === '0')

/** What was read may be shown: the server doesn't say what went wrong. Some have codes of their own for what they found. */
export const isReadable = (reply: Reply) =>
  isAnswered(reply) && (isFine(codeOf(reply)) || (Number(codeOf(reply)) !== 500 && !failureText(reply, '')))

/** The server took what was sent. A refusal may come without words; small codes of a server's own mean that all is well. */
export function isTaken(reply: Reply) {
  const { returnCode, code } = reply
  const isRefused = returnCode == null ? Number(code) < 0 || Number(code) >= 400 : !isFine(returnCode)
  return isReadable(reply) && !isRefused
}

/** For a call that may be made only once. `adds` tells several things apart that a page files by the same call. */
export const once = (
  name: string,
  adds: boolean | string | Blob | undefined,
  wasTaken: (reply: any) => boolean = isTaken,
): Once | undefined =>
  adds
    ? { adds: adds instanceof Blob ? adds : `${name} ${adds}`, wasTaken: answer => wasTaken(replyOf(answer)) }
    : undefined

/** The rows that came, whatever the code; none at all for a failed reply. */
export function rowsOf<Row>(reply: Reply<Row>): Row[] | undefined {
  if (!isAnswered(reply)) return undefined
  const rows: Row[] | undefined = rowsIn(reply)
  return rows?.length || isFine(codeOf(reply)) ? (rows ?? []) : undefined
}

/** The one record of an EHS endpoint that sends it without an envelope. */
export const bareRecord = <Row>(reply: EhsReply): Row[] | undefined =>
  isReadable(reply) ? [bare<Row>(reply)] : undefined

/** The one record of an ERP reply, in the field that its call uses: the other may hold anything. */
export const recordIn =
  (field: 'object' | 'bean') =>
  <Row>(reply: ErpReply<Row>): Row[] | undefined => {
    const record = reply[field]
    return isReadable(reply) && record ? [record] : undefined
  }

/** A server may find that all went well, and yet send nothing. */
const WELL = /^[^不未没已]{0,4}成功[!！]?$|^(ok|success)$/i

/** The server's own words, or the screen's where it has none; without these, why no answer came. */
export function failureText(reply: Partial<Reply>, fallback = reply._errMsg || '请求失败'): string {
  const words = reply.returnMessage || reply.msg || reply.message
  return words && !WELL.test(words) ? words : fallback
}
