// Runs in the browser, with the app's own storage: leaves a phone as a login leaves it that was confirmed by SMS.
import type { LoginForm } from '@/areas/account/remembered'
import { secure, storageSettled } from '@/platform/storage'

export async function rememberPerson(username: string, agreement: boolean) {
  secure.set('qozerp_saveLoginInfo', {
    username,
    password: 'demo1234',
    verify: true,
    agreement,
  } satisfies LoginForm)
  await storageSettled()
}
