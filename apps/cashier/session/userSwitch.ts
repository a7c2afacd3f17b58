import { clearAllCaches } from '../api/clearCaches';
import { forgetPairing } from '../api/device/pairing';
import { discardQueuedOf } from '../api/outbox/queue/removal';
import { mayWorkHere } from './mayWorkHere';
import { clearAllCachedPins } from './pinCache';
import { slots } from './slots';
import { lockStaff } from './staffSession';

/**
 * Before another account signs in: its predecessor's people, pairing and data leave the device. Unsent work goes only
 * with the business for which the person has agreed to that; everything else waits until somebody works there again.
 * No failure keeps the person out.
 */
export async function wipeForUserSwitch(token: string, confirmedTenant: string | null): Promise<void> {
  await attempt(lockStaff);
  const staysHere = await mayWorkHere(token);
  if (!staysHere) {
    await attempt(forgetPairing);
    await attempt(clearAllCachedPins);
  }
  if (confirmedTenant) {
    await attempt(() => discardQueuedOf(confirmedTenant));
    await attempt(() => slots.forgetPendingBookingsOf(confirmedTenant));
  }
  // The shop's begun carts are still its customers' when a colleague signs in.
  await attempt(() => clearAllCaches({ keepOutbox: true, keepCarts: staysHere }));
}

async function attempt(step: () => unknown): Promise<void> {
  try {
    await step();
  } catch (error) {
    console.warn('session: something of the former account stayed', error);
  }
}
