import type { TestBusiness, TestServer } from '@meradin/server/testing';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { onTestFinished } from 'vitest';
import { pairSelfFromSession } from '../api/device/pairing';
import { recordFetchOutcome, subscribeOnlineStatus } from '../api/online/onlineStatus';
import { setSession } from './merchantSession';
import type { MerchantSession } from './types';

export const anAccount = ({ owner }: TestBusiness): MerchantSession => ({
  token: owner.token ?? '',
  expiresAt: new Date(Date.now() + 3_600_000).toISOString(),
  user: { userID: owner.user.id, displayName: owner.user.display_name, email: '', kind: 'business_owner' },
});

/** A till of a new business, whose owner is signed in and whose cashier has the PIN 1234. */
export async function openShop(server: TestServer, outlet: Partial<Outlet> = {}) {
  recordFetchOutcome(true);
  const shop = await server.business({ outlet });
  await setSession(anAccount(shop));
  await pairSelfFromSession(shop.outlet.id);
  const { user } = await shop.staff('cashier', { display_name: 'Sari' });
  const person = { id: user.id, userId: user.id, name: user.display_name, outletId: shop.outlet.id };
  return { shop, person };
}

/** The server can't be reached until the returned function is called. */
export function cutConnection(server: TestServer): () => void {
  const mend = server.fail(/./, { dropAnswer: true });
  const noteLoss = () => {
    for (let request = 0; request < 3; request++) recordFetchOutcome(false);
  };
  noteLoss();
  // An answer that was still on its way says nothing about the connection of now.
  const stop = subscribeOnlineStatus((status) => status === 'online' && noteLoss());
  onTestFinished(stop);
  return () => {
    stop();
    mend();
    recordFetchOutcome(true);
  };
}
