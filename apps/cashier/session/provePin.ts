import { getPairing } from '../api/device/pairing';
import { isApiConfigured } from '../api/http/serverAddress';
import { emitStaffSessionExpired } from '../api/http/sessionEvents';
import { currentStatus, subscribeOnlineStatus } from '../api/online/onlineStatus';
import { serverAnswers } from '../api/online/serverAnswers';
import { fetchMeAccess } from '../api/session/me';
import { guestServed } from './servingGuest';
import { signInWith } from './signInWith';
import { currentSignOutEpoch, getStaffSession, subscribeStaffSession } from './staffSession';
import type { StaffPinSession } from './types';

const TRY_AGAIN_MS = 5_000;

/** What was typed while the server was out of reach. In memory only, and only until the server has seen it. */
let typed: { staffId: string; pin: string } | null = null;

export function holdTypedPin(held: typeof typed): void {
  typed = held;
}

/**
 * Whoever came in without the server shows it their PIN as soon as it answers. When it refuses, the till asks for it
 * again; and when the program was started anew and has forgotten the PIN, it does so before the next guest.
 */
export function proveOfflineSignIns(): void {
  subscribeStaffSession(() => {
    const session = getStaffSession();
    if (session && !session.token && !session.ownerDirect && isApiConfigured()) void prove(session);
    else typed = null;
  });
}

async function prove(session: StaffPinSession): Promise<void> {
  const epoch = currentSignOutEpoch();
  const hasLeft = () => currentSignOutEpoch() !== epoch;
  for (;;) {
    const result = await showPin(session);
    // Nobody has refused anything. Until then, what they write goes into the queue.
    if (result === 'forgotten') await guestServed();
    if (hasLeft()) return;
    if (result === 'accepted') return fetchMeAccess();
    if (result !== 'no answer') return emitStaffSessionExpired();
    await nextChance();
    if (hasLeft()) return;
  }
}

async function showPin({
  staffId,
  staffName,
}: StaffPinSession): Promise<'accepted' | 'refused' | 'forgotten' | 'no answer'> {
  if (typed?.staffId !== staffId) return (await serverAnswers()) ? 'forgotten' : 'no answer';
  const person = { id: staffId, userId: staffId, name: staffName, outletId: getPairing()?.outletId ?? '' };
  let wasAnswered = true;
  const result = await signInWith(person, typed.pin, {
    onOutage: () => {
      wasAnswered = false;
    },
  });
  if (!wasAnswered) return 'no answer';
  return typeof result === 'object' && result !== null && 'token' in result ? 'accepted' : 'refused';
}

/** When the server is back; soon, when nobody has noticed yet that it is gone. */
function nextChance(): Promise<void> {
  return new Promise((resolve) => {
    const end = subscribeOnlineStatus((status) => status === 'online' && go());
    const timer = currentStatus() === 'online' ? setTimeout(go, TRY_AGAIN_MS) : undefined;
    function go() {
      end();
      clearTimeout(timer);
      resolve();
    }
  });
}
