import { fresh } from '@/platform/call'

/**
 * A new record that was sent without an answer may be there all the same; once corrected it would come a second time. So a
 * form looks before each try for what the one before has left, and changes that:
 *
 *     const lost = lostTries(async (sent: Umbrella) => ...)   // the stored record, if there is one that was sent so
 *     stored ??= await lost.find(umbrella)
 *     const reply = await request(stored ? 'umbrellaChange' : 'umbrellaAdd', { ...umbrella, id: stored?.id })
 *     if (reply._state) lost.answered()
 */
export function lostTries<Sent, Stored>(look: (sent: Sent) => Promise<Stored | undefined>) {
  let unanswered: string | undefined
  return {
    async find(sent: Sent): Promise<Stored | undefined> {
      const before = unanswered
      const now = JSON.stringify(sent)
      const stored = before && before !== now ? await fresh(() => look(JSON.parse(before))) : undefined
      unanswered = now
      return stored
    },
    answered: () => void (unanswered = undefined),
  }
}
