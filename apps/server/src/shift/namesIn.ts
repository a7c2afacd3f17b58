import { users } from '../core/identity.ts';
import type { Db } from '../core/store/store.ts';

/** The names of people, each looked up once for a list. */
export function namesIn(db: Db) {
  const known = new Map<string, string>();
  return (id: string | undefined | null): string => {
    if (!id) return '';
    const name = known.get(id) ?? db.find(users, id)?.display_name ?? '';
    known.set(id, name);
    return name;
  };
}
