import { Time } from '@meradin/wire/fields';
import Type from 'typebox';
import type { BusinessCall } from './call.ts';
import { refuse } from './refusal.ts';
import { table } from './store/table.ts';
import type { TimedJob } from './timer.ts';

/** When somebody last decided about a matter of a record; the id names both. */
const words = table('newest_words', Type.Object({ id: Type.String(), said_at: Time }), {
  indexes: [['said_at']],
});

type Saying = Pick<BusinessCall, 'db' | 'saidAt'>;

/** So much may the clocks of two tills differ. */
const SKEW_MS = 10_000;
/** No queue brings anything older. */
const KEPT_MS = 60 * 86_400_000;

/**
 * An older word never undoes a newer one: what a queue brings is refused where somebody has decided otherwise since, and
 * the till says so. `matter` is what the write decides, such as the table of a bill.
 */
export function keepNewest(call: Saying, matter: string, recordId: string): void {
  if (!noteWord(call, matter, recordId)) refuse(409, 'newer_word');
}

/** Answers whether it is the newest one, for what counts in any case. */
export function noteWord({ db, saidAt }: Saying, matter: string, recordId: string): boolean {
  const id = `${matter} ${recordId}`;
  const last = db.find(words, id);
  if (!last) db.insert(words, { id, said_at: saidAt });
  else if (saidAt > last.said_at) db.update(words, id, { said_at: saidAt });
  return !last || Date.parse(saidAt) >= Date.parse(last.said_at) - SKEW_MS;
}

export const forgetOldWords: TimedJob = {
  name: 'forget old words',
  isHourly: true,
  run({ db, now }) {
    const before = new Date(Date.parse(now) - KEPT_MS).toISOString();
    for (const { id } of db.where(words, 'said_at < :before LIMIT 5000', { before })) db.remove(words, id);
  },
};
