import { getPairing } from '../../api/device/pairing';
import { fetchSessionAccountMe } from '../../api/session/me';
import { getStringSync, setStringSync } from '../../api/storage/fastStorage';
import { getCachedStaff } from '../../api/team/staff';
import { createStore, useStore } from '../../platform/createStore';
import type { MerchantSession } from '../types';

type Account = Pick<MerchantSession['user'], 'userID'>;

const keyOf = (userID: string, tenantId: string) =>
  `meradin.cashier.ownIdHere.v1.${encodeURIComponent(userID)}.${encodeURIComponent(tenantId)}`;
const learned = createStore(0, 'device');

/**
 * The id by which the business of this till knows the account among its people. It is the account's own only in the
 * first business that somebody worked for, and there only until they get another account.
 */
export function ownIdHere({ userID }: Account): string {
  const tenantId = getPairing()?.tenantId;
  return (tenantId && getStringSync(keyOf(userID, tenantId))) || userID;
}

/** The same; null while nobody's account is known. */
export function useOwnIdHere(account: Account | null | undefined): string | null {
  useStore(learned);
  return account ? ownIdHere(account) : null;
}

/** Asks the server where nobody here has the id that is known. Without an answer, what was known stays. */
export async function learnOwnId({ userID }: Account, tenantId: string): Promise<void> {
  const key = keyOf(userID, tenantId);
  const known = getStringSync(key) ?? userID;
  if (getCachedStaff()?.some(({ id, archivedAt }) => id === known && !archivedAt)) return;
  const me = await fetchSessionAccountMe().catch(() => null);
  if (!me || getPairing()?.tenantId !== tenantId || me.user_id === known) return;
  setStringSync(key, me.user_id);
  learned.set((times) => times + 1);
}
