import type { AttemptLimit } from '../core/attempts.ts';
import type { Call } from '../core/call.ts';
import { pins, type UserRow, users } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';

const PER_PERSON: AttemptLimit = { burst: 5, burstSeconds: 300, daily: 20, dailyCode: 'pin_locked_daily' };
/** A whole shop may share one address. */
const PER_ADDRESS: AttemptLimit = { burst: 50, burstSeconds: 300 };

const triesAt = (userId: string) => `pin ${userId}`;

/** Whoever was locked out gets in with a new PIN at once. */
export const forgetWrongPins = (call: Call, userId: string): void => call.forgetAttempts(triesAt(userId));

/**
 * The person whose PIN it is. Everyone else gets the same refusal after the same time, whether the person is
 * unknown, archived or just mistyped. Everything that asks for a PIN counts its tries here; call it in `prepare`.
 */
export async function provePin(
  call: Call,
  { db, userId, pin }: { db: Db | undefined; userId: string; pin: string },
  mayEnter: (user: UserRow) => boolean = () => true,
  refuseWrong: () => never = () => refuse(401, 'wrong_pin'),
): Promise<UserRow> {
  const forgive = [
    call.countAttempt(triesAt(userId), PER_PERSON),
    call.countAttempt(`pin from ${call.address}`, PER_ADDRESS),
  ];
  const user = db?.find(users, userId);
  const isRight = await call.hasher.pin.matches(pin, user && db?.find(pins, userId)?.hash);
  if (!user || !isRight || user.archived_at || !mayEnter(user)) return refuseWrong();
  for (const takeBack of forgive) takeBack();
  return user;
}
