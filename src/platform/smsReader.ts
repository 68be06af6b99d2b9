import { ability } from './ability'

interface SmsReader {
  /** Hands over the text of every SMS that arrives, until the returned function is called. */
  watchSms(arrived: (text: string) => void): () => void
}

const { watchSms } = ability<SmsReader>('smsReader', {
  // Browsers read no messages; the code field's autofill takes this place there.
  watchSms: () => () => {},
})

export { watchSms }
