/*
 * Signs somebody in from what the device holds: first the lockout, then the cached PIN, then the
 * cached staff entry. Success leaves an offline session for one day and a staff session without a
 * token, and hands the typed PIN to `provePin` for the server. The guards are asked again after
 * waiting, since the screen may have closed meanwhile.
 */
import { roleFromServer } from '@meradin/domain/access/roles';
import { clockNow } from '../api/http/serverClock';
import { clearOfflineSession, setOfflineSession } from './offlineSession';
import { listCachedStaff, verifyOfflinePin } from './pinCache';
import { clearFailures, getLockout, lockMinutes, recordFailure } from './pinLockout';
import { holdTypedPin } from './provePin';
import { roleFromLabel, type StaffRoleLabel } from './staffRoles';
import { currentSignOutEpoch, keepStaffSession } from './staffSession';
import type { StaffPinSession } from './types';

const DAY_MS = 86_400_000;

export type OfflineSignIn =
  /** The screen that asked has closed, or someone signed out meanwhile. */
  | { kind: 'gone' | 'signedOut' }
  /** `counted`: by this very try. */
  | { kind: 'locked'; minutes: number; counted: boolean }
  | { kind: 'wrong'; failureCount: number }
  | { kind: 'notCached' }
  | { kind: 'signedIn'; session: StaffPinSession };

export interface SignInGuards {
  isGone: () => boolean;
  signedOutSince: () => boolean;
}

/** For when the server can't be reached: the device checks the PIN against what it knows. */
export async function signInWithOfflinePin(
  person: { id: string; role: StaffRoleLabel },
  pin: string,
  { isGone, signedOutSince }: SignInGuards,
): Promise<OfflineSignIn> {
  // Read before the PIN is checked, so during a lock no try is checked or counted.
  const lockout = await getLockout(person.id);
  if (isGone()) return { kind: 'gone' };
  if (lockout.lockedUntil) return { kind: 'locked', minutes: lockMinutes(lockout), counted: false };

  if (!(await verifyOfflinePin(person.id, pin))) {
    // Counted before asking whether the screen is gone, so closing it early saves no try.
    const counted = await recordFailure(person.id);
    if (isGone()) return { kind: 'gone' };
    return counted.lockedUntil
      ? { kind: 'locked', minutes: lockMinutes(counted), counted: true }
      : { kind: 'wrong', failureCount: counted.failureCount };
  }
  await clearFailures(person.id);
  const known = (await listCachedStaff()).find(({ staffId }) => staffId === person.id);
  if (isGone()) return { kind: 'gone' };
  if (!known) return { kind: 'notCached' };
  if (signedOutSince()) return { kind: 'signedOut' };

  // Nothing is awaited between the guard and this line, so any later sign-out shows as a changed
  // epoch.
  const epoch = currentSignOutEpoch();
  const { staffId, staffName, staffRole, staffRoleKey } = known;
  await setOfflineSession({
    staffId,
    staffName,
    staffRole,
    expiresAt: new Date(clockNow() + DAY_MS).toISOString(),
    offlineIssued: true,
  });
  // Held before the session is kept: the proof that a new session sets off would otherwise find
  // the PIN forgotten and ask for it again.
  holdTypedPin({ staffId, pin });
  const session = await keepStaffSession(
    {
      staffId,
      staffName,
      role: person.role,
      roleKey: staffRoleKey ? roleFromServer(staffRoleKey) : roleFromLabel(person.role),
      signedInAt: new Date().toISOString(),
      token: '',
      expiresAt: '',
    },
    epoch,
  );
  if (session) return { kind: 'signedIn', session };
  // A sign-out came in between, so the held PIN and the offline session are both taken back.
  holdTypedPin(null);
  await clearOfflineSession().catch(() => undefined);
  return { kind: 'signedOut' };
}
