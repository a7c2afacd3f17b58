import type { AttemptLimit } from '../core/attempts.ts';
import type { BusinessCall, PersonCall } from '../core/call.ts';
import { pinMark, pins, type UserRow, users } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';

/** For whoever asks: others can't lock the person out of their own till. */
const PER_ASKER: AttemptLimit = { burst: 5, burstSeconds: 300, daily: 20, dailyCode: 'pin_locked_daily' };
/** From everywhere together, or a whole network could go through all ten thousand. */
const PER_PERSON: AttemptLimit = { burst: 60, burstSeconds: 300, daily: 200, dailyCode: 'pin_locked_daily' };
/** At all of a shop's people together. */
const FOR_EVERYBODY: AttemptLimit = { burst: 50, burstSeconds: 300 };

/**
 * The person whose PIN it is. Everyone else gets the same refusal after the same time, whether the person is
 * unknown, archived or just mistyped. Everything that asks for a PIN counts its tries here; call it in `prepare`.
 */
export async function provePin(
  call: BusinessCall | PersonCall,
  { db, userId, pin }: { db: Db | undefined; userId: string; pin: string },
  mayEnter: (user: UserRow) => boolean = () => true,
  refuseWrong: () => never = () => refuse(401, 'wrong_pin'),
): Promise<UserRow> {
  // With a new PIN the count begins anew, so whoever was locked out gets in at once.
  const tries = `pin ${userId} ${db ? pinMark(db, userId) : ''}`;
  const asker = askerOf(call);
  // Whoever asks comes first: once they are shut out, their guesses at ever new people leave no rows behind.
  const forgive = call.countAttempts({
    [`pin from ${asker}`]: FOR_EVERYBODY,
    [`${tries} by ${asker}`]: PER_ASKER,
    [tries]: PER_PERSON,
  });
  const user = db?.find(users, userId);
  const isRight = await call.hasher.pin.matches(pin, user && db?.find(pins, userId)?.hash);
  if (!user || !isRight || user.archived_at || !mayEnter(user)) return refuseWrong();
  forgive();
  return user;
}

/** Who is signed in; at the gate, the till. */
const askerOf = (call: BusinessCall | PersonCall): string =>
  'caller' in call ? (call.caller.user?.id ?? call.caller.device!.id) : call.person.claims.sub;
