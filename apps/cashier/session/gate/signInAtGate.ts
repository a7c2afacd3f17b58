import { getPairing } from '../../api/device/pairing';
import { currentStatus } from '../../api/online/onlineStatus';
import { raceWithTimeout } from '../../api/write/acknowledgement';
import type { Translate } from '../../i18n/translate';
import { listCachedStaff, verifyOfflinePin } from '../pinCache';
import { isPinLocked, pinLockMessage } from '../pinLock';
import { signInWith } from '../signInWith';
import { signInWithOfflinePin } from '../signInWithOfflinePin';
import { currentSignOutEpoch } from '../staffSession';
import type { StaffPinSession } from '../types';
import type { RosterStaff } from './rosterStaff';

export type GateSignIn =
  | { kind: 'signedIn'; session: StaffPinSession }
  /** Somebody left meanwhile, or the screen did: nothing to say. */
  | { kind: 'gone' }
  /** `wrong` marks the PIN itself; without it only the message counts. */
  | { kind: 'refused'; wrong: boolean; message?: string };

/** The Wi-Fi may be up and the server silent: whoever is known here isn't kept waiting for it. */
const PATIENCE_MS = 2_000;

/** What the fourth digit does: the server decides, and the device where nobody can be asked. */
export async function signInAtGate(
  staff: RosterStaff,
  pin: string,
  { isGone, t }: { isGone: () => boolean; t: Translate },
): Promise<GateSignIn> {
  const epoch = currentSignOutEpoch();
  const signedOutSince = () => epoch !== currentSignOutEpoch();
  const offline = () => decideHere(staff, pin, { isGone, signedOutSince, t });
  if (currentStatus() === 'offline') return offline();

  let outage = false;
  // Of this till, also for people who work elsewhere, too: their sales belong here.
  const outletId = getPairing()?.outletId ?? '';
  const asked = signInWith({ ...staff, outletId }, pin, {
    onOutage: () => {
      outage = true;
    },
  });
  const first = await raceWithTimeout(asked, PATIENCE_MS);
  // A PIN that the device doesn't know may be a new one. The server sees this one later, and locks the till if it is old.
  if (first.kind === 'timeout' && (await verifyOfflinePin(staff.id, pin))) {
    const here = await offline();
    if (here.kind !== 'refused') return here;
  }
  const answer = first.kind === 'settled' ? first.result : await first.pending;
  if (answer && answer !== 'unreachable' && !isPinLocked(answer)) {
    // Also when the gate has closed: it does so because of this session.
    return { kind: 'signedIn', session: answer };
  }
  if (isGone()) return { kind: 'gone' };
  if (answer === 'unreachable') {
    const known = outage ? await listCachedStaff().catch(() => []) : [];
    if (known.some(({ staffId }) => staffId === staff.id)) return offline();
    return { kind: 'refused', wrong: false, message: t('pin.serverUnreachable') };
  }
  if (answer) return { kind: 'refused', wrong: false, message: pinLockMessage(answer, t) };
  return signedOutSince() ? { kind: 'gone' } : { kind: 'refused', wrong: true, message: t('pin.wrong') };
}

async function decideHere(
  staff: RosterStaff,
  pin: string,
  { t, ...guards }: { isGone: () => boolean; signedOutSince: () => boolean; t: Translate },
): Promise<GateSignIn> {
  const result = await signInWithOfflinePin(staff, pin, guards);
  switch (result.kind) {
    case 'signedIn':
      return result;
    case 'gone':
    case 'signedOut':
      return { kind: 'gone' };
    case 'locked':
      return {
        kind: 'refused',
        wrong: result.counted,
        message: t('pin.lockedTpl', { min: `${result.minutes}` }),
      };
    case 'wrong':
      return {
        kind: 'refused',
        wrong: true,
        message: t('pin.failureTpl', { n: `${result.failureCount}` }),
      };
    case 'notCached':
      return { kind: 'refused', wrong: true, message: t('pin.notKnownHere') };
  }
}
