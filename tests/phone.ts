// Runs in the browser, with the app's own storage: leaves a phone as a login leaves it that was confirmed by SMS.
import { rememberLogin } from '@/areas/account/remembered'
import { loadStorage, storageSettled } from '@/platform/storage'

export async function rememberPerson(username: string) {
  await loadStorage()
  rememberLogin({ username, password: 'demo1234', verify: true, agreement: true })
  await storageSettled()
}
