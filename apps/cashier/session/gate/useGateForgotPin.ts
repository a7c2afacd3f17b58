/*
 * Works out which person at the gate may be offered a new PIN: the one who is the signed-in
 * account itself. The hook reads the stored session, checks it against the held token and the
 * server clock, and keeps the resulting id in state. A new round repeats the read: on the
 * 30-second tick, on return to the foreground, or when a caller asks.
 */
import { useCallback, useEffect, useState } from 'react';
import { clockNow } from '../../api/http/serverClock';
import { getSessionToken } from '../../api/http/tokens';
import { lifecycle } from '../../platform/lifecycle';
import { tickSetInterval } from '../../platform/tickSource';
import { ownIdHere } from '../account/ownIdHere';
import { getSession } from '../merchantSession';
import type { MerchantSession } from '../types';

export const GATE_FORGOT_RECHECK_MS = 30_000;

/** Whose PIN the account may set anew: only its own, and only while it is signed in itself. */
export function gateForgotPinOwnerId(
  session: MerchantSession | null,
  heldToken: string | null,
  nowMs: number,
): string | null {
  if (!session || session.user.kind === 'tenant_user') return null;
  const isHeld = session.token !== '' && session.token === heldToken;
  // An unreadable expiry parses to NaN, and NaN > nowMs is false, so it counts as ended.
  return isHeld && Date.parse(session.expiresAt) > nowMs ? ownIdHere(session.user) || null : null;
}

/**
 * Nobody selected and no owner are both null and would match, so the selection is tested first.
 */
export const offersGateForgotPin = (selectedId: string | null, ownerId: string | null): boolean =>
  Boolean(selectedId) && selectedId === ownerId;

export function useGateForgotPin(): { ownerId: string | null; recheck: () => void } {
  const [ownerId, setOwnerId] = useState<string | null>(null);
  const [round, setRound] = useState(0);
  const recheck = useCallback(() => setRound((now) => now + 1), []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new round looks again
  useEffect(() => {
    // Keeps a slow read of an earlier round from overwriting a later one.
    let isGone = false;
    void getSession().then(
      (session) => !isGone && setOwnerId(gateForgotPinOwnerId(session, getSessionToken(), clockNow())),
    );
    return () => {
      isGone = true;
    };
  }, [round]);
  useEffect(() => {
    const tick = tickSetInterval(recheck, GATE_FORGOT_RECHECK_MS);
    const endForeground = lifecycle.onForeground(recheck);
    return () => {
      tick.end();
      endForeground();
    };
  }, [recheck]);
  return { ownerId, recheck };
}
