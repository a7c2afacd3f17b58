/*
 * Watches one QRIS payment by asking for its status every four seconds and tells the owner when it
 * is settled or has failed. The timer and `checkNow` share `ask`, which also keeps `check` up to
 * date. An outcome doesn't stop the timer: the owner must pass another id or undefined, or it is
 * told again.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import { fetchQRISStatus } from '../../api/payment/qris';
import { tickClearInterval, tickSetInterval } from '../../platform/tickSource';

export const QRIS_POLL_MS = 4000;

export type QrisSettleOutcome =
  { kind: 'settled' } | { kind: 'failed'; reason: 'rejected' | 'refunded' | 'endedElsewhere' };

/**
 * `pending` has no entry, so it gives no outcome and the asking goes on.
 */
const OUTCOMES: Record<string, QrisSettleOutcome> = {
  settled: { kind: 'settled' },
  failed: { kind: 'failed', reason: 'rejected' },
  refunded: { kind: 'failed', reason: 'refunded' },
  cancelled: { kind: 'failed', reason: 'endedElsewhere' },
};

/** Whether the last question was answered. */
export type PollCheck = 'ok' | 'checking' | 'failed';

/** Asks for as long as there is a payment to watch. Whoever owns it ends that by naming none. */
export function useQrisSettlePoll(
  paymentId: string | undefined,
  onOutcome: (outcome: QrisSettleOutcome) => void,
) {
  const [check, setCheck] = useState<PollCheck>('ok');
  const watched = useRef(paymentId);
  const tell = useRef(onOutcome);
  // Written on each render, so the stable `ask` reaches the newest id and callback without
  // restarting the timer.
  watched.current = paymentId;
  tell.current = onOutcome;

  const ask = useCallback(async (id: string) => {
    try {
      const { aggregator_status } = await fetchQRISStatus(id);
      // An answer for a payment left meanwhile must not settle the next one.
      if (watched.current !== id) return;
      setCheck('ok');
      const outcome = OUTCOMES[aggregator_status];
      if (outcome) tell.current(outcome);
    } catch {
      if (watched.current === id) setCheck('failed');
    }
  }, []);

  useEffect(() => {
    setCheck('ok');
    if (!paymentId) return;
    const timer = tickSetInterval(() => void ask(paymentId), QRIS_POLL_MS);
    return () => tickClearInterval(timer);
  }, [paymentId, ask]);

  const checkNow = useCallback(async () => {
    const id = watched.current;
    if (!id) return;
    setCheck('checking');
    await ask(id);
  }, [ask]);
  return { check, checkNow };
}
