import { isExpired } from './bearer.ts';
import { callerIn, type Person, personOf } from './caller.ts';
import { accounts, devices, pins, tenants, users } from './identity.ts';
import { Refusal } from './refusal.ts';
import type { Store } from './store/store.ts';

const OF_PEOPLE = [tenants, accounts, users, pins, devices];
const OF_DEVICES = [tenants, devices];

/**
 * Tells whenever it is asked whether the bearer would still be let in. Every open stream asks at every event, so it
 * looks again only when something has changed that could shut it out.
 */
export function watchBearer(store: Store, key: Buffer, person: Person, authorization = ''): () => boolean {
  const { claims, tenantId } = person;
  const tables = claims.kind === 'device' ? OF_DEVICES : OF_PEOPLE;
  let seen = store.changesOf(tables);
  return () => {
    const changes = store.changesOf(tables);
    if (changes === seen && !isExpired(claims)) return true;
    try {
      callerIn(store, personOf(store, key, authorization, tenantId ?? ''));
      seen = changes;
      return true;
    } catch (error) {
      if (error instanceof Refusal) return false;
      throw error;
    }
  };
}
