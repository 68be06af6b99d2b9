import { ability } from './ability'

const { watchSms } = ability('smsReader', {
  /** Hands over the text of every SMS that arrives until the returned function is called. Browsers read none. */
  watchSms(_arrived: (text: string) => void): () => void {
    return () => {}
  },
})

export { watchSms }
