import { roleFromServer } from '@meradin/domain/access/roles';
import type { PinLogin, StaffSession } from '@meradin/wire/session/auth';
import { getPairing, pairSelfFromSession, renewPairing } from '../api/device/pairing';
import { cameFromApi } from '../api/http/answerOrigin';
import type { ApiErrorBody } from '../api/http/apiError';
import { ENDED_SESSION } from '../api/http/refusalEvents';
import { writeRequest } from '../api/http/request';
import { apiUrl, isApiConfigured } from '../api/http/serverAddress';
import { emitDeviceRevoked } from '../api/http/sessionEvents';
import { tillReport } from '../api/http/tillReport';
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
  const { answer, body } = await askAsTill({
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
  if (body?.error === 'wrong_pin') return null;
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

interface PinAnswer {
  answer?: Response;
  body?: ApiErrorBody;
}

/** The till proves itself with the bearer from its pairing. Where that has ended, the account here brings a new one. */
async function askAsTill(login: PinLogin): Promise<PinAnswer> {
  const first = await ask(login);
  const pairing = getPairing();
  if (!pairing || !ENDED_SESSION.includes(first.body?.error ?? '')) return first;
  return (await pairSelfFromSession(pairing.outletId, pairing.tenantId)) ? ask(login) : first;
}

/** Not through the pipeline: its bearers are those of people. */
async function ask(login: PinLogin): Promise<PinAnswer> {
  try {
    const headers = { Authorization: `Bearer ${getPairing()?.token}`, 'X-Till': tillReport() ?? '' };
    const answer = await fetchWithTimeout(
      `${apiUrl()}/v1/auth/pin`,
      writeRequest('POST', login, { headers }),
      QUICK_FETCH_TIMEOUT_MS,
    );
    const renewed = answer.headers.get('X-Kitchen-Token');
    if (renewed) await renewPairing(renewed);
    return { answer, body: await answer.json().catch(() => undefined) };
  } catch {
    return {};
  }
}
