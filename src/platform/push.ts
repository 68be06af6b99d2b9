import { ability } from './ability'
import { storage } from './storage'

export interface PushClient {
  clientid: string
  token: string
}

const { pushClient } = ability('push', {
  /** What the servers need to send a message to this phone. A browser is known by a lasting random id. */
  async pushClient(): Promise<PushClient> {
    let id = storage.get<string>('qozerp_installation')
    if (!id) {
      id = Array.from(crypto.getRandomValues(new Uint8Array(16)), byte => byte.toString(16).padStart(2, '0')).join('')
      storage.set('qozerp_installation', id)
    }
    return { clientid: id, token: id }
  },
})

export { pushClient }
