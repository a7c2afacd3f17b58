import { getPairing } from '../api/device/pairing';
import { jwtExpMs } from '../api/http/jwtExpiry';
import { clockNow, hasEnded } from '../api/http/serverClock';
import { emitSessionExpired } from '../api/http/sessionEvents';
import { getSessionToken, setSessionToken } from '../api/http/tokens';
import { isOfflineConfirmed } from '../api/online/onlineStatus';
import { resetLastActiveTenant } from '../api/storage/activeTenant';
import { MERCHANT_SESSION_KEY } from '../api/storage/keys';
import { createTurns } from '../platform/createTurns';
import { secureStore } from '../platform/storage/secureStore';
import { takeConfirmedDiscard } from './confirmedDiscard';
import { peekStoredSessionUser, rememberLastUser, userIn } from './deviceHolder';
import { stampActivityNow } from './lastActivity';
import type { MerchantSession } from './types';
import { wipeForUserSwitch } from './userSwitch';

const RENEWED_FOR_MS = 604_800_000;
const KINDS = ['business_owner', 'business_admin', 'tenant_user'];

/** A late renewal must not bring back the account that has just left, or end up in the next one. */
const inTurn = createTurns();

/** Rejects when the store can't be read: that is something else than nobody being signed in. */
export const readSession = (): Promise<MerchantSession | null> =>
  inTurn(async () => {
    const stored = await secureStore.get(MERCHANT_SESSION_KEY);
    const session = stored ? parseSession(stored) : null;
    // Without a connection nobody can sign in again: the server decides once it is reached.
    if (session && (!hasEnded(Date.parse(session.expiresAt)) || isOfflineConfirmed())) {
      setSessionToken(session.token);
      return session;
    }
    const wasInUse = getSessionToken() !== null;
    setSessionToken(null);
    if (session && getPairing()) {
      // The till goes on without it.
      if (wasInUse) emitSessionExpired();
      return null;
    }
    if (stored) await dropRecord();
    // No request can tell any more: without a bearer, none is refused for being late.
    if (session) emitSessionExpired();
    return null;
  });

/**
 * Whether people may come to this till with their PINs: it was paired by an account that hasn't signed out, though that
 * may have fallen asleep, got another password or left the business since.
 */
export const isOpenTill = async (): Promise<boolean> =>
  getPairing() !== null && (await secureStore.get(MERCHANT_SESSION_KEY)) !== null;

export const getSession = (): Promise<MerchantSession | null> => readSession().catch(() => null);

function parseSession(stored: string): MerchantSession | null {
  try {
    const session = JSON.parse(stored);
    const { userID, displayName, email, kind } = session.user;
    const isComplete =
      [session.token, session.expiresAt, userID].every((text) => typeof text === 'string' && text) &&
      [displayName, email].every((text) => typeof text === 'string');
    return isComplete && KINDS.includes(kind) ? session : null;
  } catch {
    return null;
  }
}

/**
 * Signs an account in. When it isn't the former one, that one's data goes first, so no request ever carries the new
 * account while the device still shows the old one. `guardCrossUserDiscard` has to come before this.
 */
export async function setSession(session: MerchantSession): Promise<void> {
  stampActivityNow();
  const holder = await peekStoredSessionUser();
  const confirmedTenant = takeConfirmedDiscard();
  if (holder.hasRecord && holder.userID !== session.user.userID) {
    await wipeForUserSwitch(session.token, confirmedTenant);
  }
  resetLastActiveTenant();
  await inTurn(async () => {
    await secureStore.set(MERCHANT_SESSION_KEY, JSON.stringify(session));
    await rememberLastUser(session.user.userID);
    setSessionToken(session.token);
  });
}

/** The server doesn't know the session any more, but nobody has signed out. */
export function retireSession(): Promise<void> {
  setSessionToken(null);
  return inTurn(async () => {
    const stored = await secureStore.get(MERCHANT_SESSION_KEY).catch(() => null);
    const session = stored ? parseSession(stored) : null;
    if (!session) return;
    const ended = { ...session, expiresAt: new Date(0).toISOString() };
    await secureStore.set(MERCHANT_SESSION_KEY, JSON.stringify(ended));
  });
}

/** Ends the account's session. Its data stays, and with it the knowledge whose that is. */
export function clearSession(): Promise<void> {
  setSessionToken(null);
  return inTurn(async () => {
    try {
      await dropRecord();
    } finally {
      setSessionToken(null);
    }
  });
}

async function dropRecord(): Promise<void> {
  const stored = await secureStore.get(MERCHANT_SESSION_KEY).catch(() => null);
  if (stored) await rememberLastUser(userIn(stored));
  await secureStore.delete(MERCHANT_SESSION_KEY);
}

/** Takes over the token that the server sent in place of the one in use. */
export async function refreshSessionToken(token: string): Promise<boolean> {
  const held = getSessionToken();
  if (!token || !held || !isNewer(token, held)) return false;
  // At once: requests that are made meanwhile carry it already.
  setSessionToken(token);
  const isInUse = () => getSessionToken() === token;
  return inTurn(async () => {
    const stored = isInUse() && (await secureStore.get(MERCHANT_SESSION_KEY).catch(() => null));
    const session = stored ? parseSession(stored) : null;
    if (!isInUse()) return false;
    if (!session || !isNewer(token, session.token)) {
      setSessionToken(held);
      return false;
    }
    const expiresAt = new Date(clockNow() + RENEWED_FOR_MS).toISOString();
    await secureStore.set(MERCHANT_SESSION_KEY, JSON.stringify({ ...session, token, expiresAt }));
    return true;
  }).catch(() => false);
}

/** Also when one of them doesn't say until when it counts. */
function isNewer(token: string, than: string): boolean {
  const [next, present] = [jwtExpMs(token), jwtExpMs(than)];
  return next === null || present === null || next > present;
}
