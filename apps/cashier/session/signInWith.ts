import { roleFromServer } from '@meradin/domain/access/roles';
import type { PinLogin, StaffSession } from '@meradin/wire/session/auth';
import { getPairing } from '../api/device/pairing';
import { cameFromApi } from '../api/http/answerOrigin';
import type { ApiErrorBody } from '../api/http/apiError';
import { writeRequest } from '../api/http/request';
import { apiUrl, isApiConfigured } from '../api/http/serverAddress';
import { emitDeviceRevoked } from '../api/http/sessionEvents';
import { fetchWithTimeout, QUICK_FETCH_TIMEOUT_MS } from '../api/http/timeLimits';
import { recordFetchOutcome } from '../api/online/onlineStatus';
import { markCashierPinSetConfirmed } from '../api/session/me';
import { getActiveTenant } from '../api/storage/activeTenant';
import { clearOfflineSession } from './offlineSession';
import { cachePinInBackground } from './pinCache';
import { readPinLock } from './pinLock';
import { staffRoleFromServer } from './staffRoles';
import { currentSignOutEpoch, keepStaffSession } from './staffSession';
import type { PinLockState, StaffPinSession } from './types';

/** Someone on the roster of the server. */
export interface RosterPerson {
  id: string;
  userId: string;
  name: string;
  outletId: string;
}

/** Null: the PIN is wrong, or someone signed out meanwhile. */
export type PinSignIn = StaffPinSession | PinLockState | 'unreachable' | null;

/**
 * Lets the server check a PIN. `onOutage` says that nobody could be asked, so the device may decide by itself; without
 * it "unreachable" is a refusal of an unexpected kind.
 */
export async function signInWith(
  person: RosterPerson,
  pin: string,
  { onOutage = () => {} }: { onOutage?: () => void } = {},
): Promise<PinSignIn> {
  if (!isApiConfigured()) return null;
  const epoch = currentSignOutEpoch();
  const { answer, body } = await ask({
    user_id: person.userId,
    outlet_id: person.outletId,
    device_id: getPairing()?.deviceId,
    pin,
  });
  const wasAnswered = answer !== undefined && answer.status < 500 && cameFromApi(answer, body);
  recordFetchOutcome(wasAnswered);
  if (!wasAnswered) {
    onOutage();
    return 'unreachable';
  }
  if (answer.status === 401) return null;
  if (answer.status === 429) return readPinLock(answer, body);
  // The gate then says that the owner has taken this device away.
  if (body?.error === 'device_revoked') emitDeviceRevoked();
  if (!answer.ok || !body) return 'unreachable';

  const { staff_name, role, token, expires_at } = body as unknown as StaffSession;
  const session = await keepStaffSession(
    {
      staffId: person.id,
      staffName: staff_name || person.name,
      role: staffRoleFromServer(role),
      roleKey: roleFromServer(role),
      signedInAt: new Date().toISOString(),
      token,
      expiresAt: expires_at,
    },
    epoch,
  );
  if (session) rememberSignIn(session, pin);
  return session;
}

/** The till is open already: nobody waits for these. */
function rememberSignIn(session: StaffPinSession, pin: string): void {
  cachePinInBackground({ ...session, staffRole: session.role, staffRoleKey: session.roleKey, pin });
  clearOfflineSession().catch(() => undefined);
  markCashierPinSetConfirmed(session.staffId, getActiveTenant() ?? '').catch(() => undefined);
}

/** Not through the pipeline: whoever types a PIN has no bearer yet. */
async function ask(login: PinLogin): Promise<{ answer?: Response; body?: ApiErrorBody }> {
  try {
    const answer = await fetchWithTimeout(
      `${apiUrl()}/v1/auth/pin`,
      writeRequest('POST', login),
      QUICK_FETCH_TIMEOUT_MS,
    );
    return { answer, body: await answer.json().catch(() => undefined) };
  } catch {
    return {};
  }
}
