import { log } from '@/common/log'
import { request } from '@/http/request'
import { runtime } from '@/platform/runtime'

/** Shows the number of a person's unread messages on the app's icon. */
export async function getMessageNum(acceptId: string) {
  const reply = await request<{ num: number }>('getMessageNum', { acceptId })
  if (reply._state !== 1) return
  const count = Number(reply.bean?.num) || 0
  log.info('更新待办消息数量角标-', count)
  runtime.setIconBadge(count)
}
