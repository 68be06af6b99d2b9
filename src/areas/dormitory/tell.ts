import { modal } from '@/platform/messages'

/** What a desk answers, to be read before it goes on. */
export const tell = (content?: string) => modal({ title: '消息', content, showCancel: false })
