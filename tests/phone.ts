// Runs in the browser, with the app's own storage: leaves a phone as a login leaves it that was confirmed by SMS.
import type { LoginForm } from '@/areas/account/remembered'
import { secure, storageSettled } from '@/platform/storage'

export async function rememberPerson(username: string) {
  secure.set('qozerp_saveLoginInfo', {
    username,
    password: 'demo1234',
    verify: true,
    agreement: true,
  } satisfies LoginForm)
  await storageSettled()
}
