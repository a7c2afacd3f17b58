import { clearOwnerLocked } from '../ownerLock';
import { gateSlots } from './gateSlots';
import { saveLastPinStaffId } from './lastPinStaff';
import { clearPinAskAfterSignIn } from './pinAsk';

/** Somebody has shown their PIN: whatever asked for one is answered. */
export function settleSignIn(staffId: string): void {
  saveLastPinStaffId(staffId);
  void clearOwnerLocked();
  clearPinAskAfterSignIn().catch(() => undefined);
  for (const settle of gateSlots.onPinSignIn) settle();
}
