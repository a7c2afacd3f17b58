import type { Outlet } from '@meradin/wire/outlet/outlets';
import { issueKitchenCode } from '../../api/device/kitchenCode';
import { getPairing } from '../../api/device/pairing';
import { ownQuarantineCount, ownUnsentCount } from '../../api/outbox/queue/counts';
import { patchOutlet } from '../../api/outlet/outlets';
import { fetchActiveShift } from '../../api/shift/shifts';
import { slots } from '../../session/slots';
import { hasUnfinishedCarts } from '../../session/workplace/unfinishedCarts';
import { enterPhase } from '../../shell/boot/rootState';
import { exitKitchenMode } from '../kitchenPairing';
import { type KitchenRefusal, redeemKitchenCode } from '../redeemKitchenCode';

export type EntryRefusal =
  | KitchenRefusal
  | 'shift_open'
  | 'shift_unknown'
  | 'quarantine_pending'
  | 'unfinished_carts'
  | 'booking_pending'
  | 'kds_enable_failed'
  | 'mint_failed'
  | 'signout_failed';

/** What would be lost or forgotten: a kitchen display can neither sell nor close a shift. */
async function whatHolds({ id }: Outlet): Promise<EntryRefusal | null> {
  const till = getPairing();
  if (!till) return 'shift_unknown';
  if ((await ownUnsentCount()) > 0) return 'kitchen_mode_outbox_pending';
  if ((await ownQuarantineCount()) > 0) return 'quarantine_pending';
  if (hasUnfinishedCarts(id)) return 'unfinished_carts';
  if (slots.pendingBookingCount(till.tenantId, id) > 0) return 'booking_pending';
  try {
    const shift = await fetchActiveShift(till.deviceId);
    return shift && !shift.joined ? 'shift_open' : null;
  } catch {
    return 'shift_unknown';
  }
}

/**
 * Makes a kitchen display of the till that calls it, and answers why not. Nothing changes before everything that
 * speaks against it has been looked at.
 */
export async function enterKitchen(
  outlet: Outlet,
  signOutTill: () => Promise<void>,
): Promise<EntryRefusal | null> {
  const held = await whatHolds(outlet).catch((): EntryRefusal => 'shift_unknown');
  if (held) return held;
  try {
    if (!outlet.uses_kds) await patchOutlet(outlet.id, { uses_kds: true });
  } catch {
    return 'kds_enable_failed';
  }
  const code = await issueKitchenCode(outlet.id).catch(() => null);
  if (!code) return 'mint_failed';
  const refusal = await redeemKitchenCode(code.code);
  if (refusal) return refusal;
  try {
    await signOutTill();
    return null;
  } catch (error) {
    console.warn('kitchen: the till was not signed out', error);
    // Half a till and half a display would be neither after the next start.
    await exitKitchenMode();
    enterPhase('in');
    return 'signout_failed';
  }
}
