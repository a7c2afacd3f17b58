import type { RefusalCode } from '@meradin/wire/refusalCodes';
import Type from 'typebox';
import { tooMany } from './refusal.ts';
import type { Store } from './store/store.ts';
import { serverTable } from './store/table.ts';

export const attempts = serverTable(
  'attempts',
  Type.Object({
    id: Type.String(),
    /** Wrong tries in a row, forgotten after a while. */
    burst: Type.Integer(),
    burst_ends_at: Type.Integer(),
    /** Wrong tries of the day, which a right one doesn't forgive. */
    daily: Type.Integer(),
    day_ends_at: Type.Integer(),
  }),
);

export interface AttemptLimit {
  burst: number;
  burstSeconds: number;
  daily?: number;
  /** The code of the refusal for the rest of the day. */
  dailyCode?: RefusalCode;
  /** A right one takes back itself, and not the wrong ones before it. */
  forgivesNothing?: true;
  /** Known already: it forgives the wrong ones without a count of its own, and is refused once they were too many. */
  isRight?: boolean;
}

/** For messages: a till in the wrong hands must not send anybody a hundred of them. */
export const perDay = (daily: number, dailyCode: RefusalCode): AttemptLimit => ({
  burst: Number.POSITIVE_INFINITY,
  burstSeconds: 0,
  daily,
  dailyCode,
});

const DAY_MS = 86_400_000;

/**
 * Counts a try at a secret before the secret is checked, so that many tries at once don't slip through, and
 * refuses with 429 once there were too many: for the first key that is used up, and those after it aren't counted. The
 * result takes the try back: call it when the secret was right.
 */
export function countAttempts(store: Store, limits: Readonly<Record<string, AttemptLimit>>): () => void {
  if (store.isInTransaction) throw new Error('A refusal would undo the count: call countAttempts in prepare');
  const all = Object.entries(limits);
  const spent = store.transaction(() => {
    for (const [key, limit] of all) {
      const spent = spentUntil(store, key, limit);
      if (spent) return spent;
      if (!limit.isRight) count(store, key, limit);
      else if (store.server.find(attempts, key)?.burst) store.server.update(attempts, key, { burst: 0 });
    }
    return null;
  });
  if (spent) tooMany(spent.code, (spent.until - Date.now()) / 1000);
  return () =>
    store.transaction(() => {
      for (const [key, limit] of all) {
        if (limit.isRight) continue;
        const soFar = store.server.get(attempts, key);
        const burst = limit.forgivesNothing ? soFar.burst - 1 : 0;
        store.server.update(attempts, key, { burst, daily: soFar.daily - 1 });
      }
    });
}

/** Counts what is done and undone together with a transaction, once for each key, or says that one of them is used up. */
export function countAll(store: Store, limits: Readonly<Record<string, AttemptLimit>>): boolean {
  const all = Object.entries(limits);
  if (all.some(([key, limit]) => spentUntil(store, key, limit))) return false;
  for (const [key, limit] of all) count(store, key, limit);
  return true;
}

/** Whether no further try is left, without counting one. */
export const isSpent = (store: Store, key: string, limit: AttemptLimit): boolean =>
  spentUntil(store, key, limit) !== null;

function spentUntil(
  store: Store,
  key: string,
  limit: AttemptLimit,
): { code: RefusalCode; until: number } | null {
  const now = Date.now();
  const known = store.server.find(attempts, key);
  if (!known) return null;
  const { burst, burst_ends_at, daily, day_ends_at } = known;
  if (limit.daily !== undefined && (day_ends_at > now ? daily : 0) >= limit.daily) {
    return { code: limit.dailyCode ?? 'rate_limited', until: day_ends_at };
  }
  const isSpent = (burst_ends_at > now ? burst : 0) >= limit.burst;
  return isSpent ? { code: 'rate_limited', until: burst_ends_at } : null;
}

function count(store: Store, key: string, { burstSeconds }: AttemptLimit): void {
  const now = Date.now();
  const known = store.server.find(attempts, key);
  const burst = known && known.burst_ends_at > now ? known.burst : 0;
  const daily = known && known.day_ends_at > now ? known.daily : 0;
  const counted = {
    burst: burst + 1,
    burst_ends_at: now + burstSeconds * 1000,
    daily: daily + 1,
    day_ends_at: daily === 0 ? now + DAY_MS : known!.day_ends_at,
  };
  if (known) store.server.update(attempts, key, counted);
  else {
    store
      .statement('DELETE FROM "attempts" WHERE "burst_ends_at" <= :now AND "day_ends_at" <= :now')
      .run({ now });
    store.server.insert(attempts, { id: key, ...counted });
  }
}
