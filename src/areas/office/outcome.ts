import { took } from '@/http/outcome'
import type { ErpReply } from '@/http/request'

/** Of an endpoint that has no word for success: all but a refusal. */
export const unrefused = (reply: ErpReply) => took.state(reply) && Number(reply.returnCode ?? 0) === 0

/** The rows of an endpoint that sends them whenever all is well. */
export const sentBeans = <Row>(reply: ErpReply<Row>) => (took.state(reply) ? (reply.beans ?? undefined) : undefined)
