import { clearOwnerLocked } from '../ownerLock';
import type { StaffPinSession } from '../types';
import { gateSlots } from './gateSlots';
import { saveLastPinStaffId } from './lastPinStaff';
import { clearPinAskAfterSignIn } from './pinAsk';

/** Somebody has shown their PIN: whatever asked for one is answered. */
export function handleSignedIn({ staffId }: StaffPinSession): void {
  saveLastPinStaffId(staffId);
  void clearOwnerLocked();
  clearPinAskAfterSignIn().catch(() => undefined);
  for (const settle of gateSlots.onPinSignIn) settle();
}
