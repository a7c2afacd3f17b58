import type { QrisCharge } from '@meradin/wire/payment/qris';
import { useEffect, useRef, useState } from 'react';
import { showBillToGuest } from '../../api/device/customerDisplay';
import { getPairing } from '../../api/device/pairing';
import { hasEnded } from '../../api/http/serverClock';
import { translateApiError } from '../../api/http/translateApiError';
import { chargeMidtransQRIS, fetchQRISStatus } from '../../api/payment/qris';
import { useT } from '../../i18n/I18nProvider';
import { cancelLiveQris } from './cancelLiveQris';
import { type LiveChargeRecovery, recoverLiveQrisCharge } from './recoverLiveQrisCharge';
import { clearQrisCharge, loadQrisCharge, saveQrisCharge } from './savedCharge';
import { useQrisSettlePoll } from './useQrisSettlePoll';

interface Wanted {
  /** A bill that the server knows, or what else is paid. */
  billId: string | undefined;
  /** For what is no bill. */
  make?: ((amount: number) => Promise<QrisCharge>) | undefined;
  due: number;
  /** Has come by code already. */
  paid: number;
  /** The guest pays by code now. */
  active: boolean;
  /** The money is there. */
  onSettled: (amount: number) => void;
}

interface Shown extends QrisCharge {
  amount: number;
}
type Made = Shown & { settled?: boolean };

export type QrisCode = ReturnType<typeof useQrisCharge>;

/**
 * One code for a bill, from its making until the guest has paid. A code that the bill has already is shown again:
 * two could both be paid.
 */
export function useQrisCharge({ billId, make, due, paid, active, onSettled }: Wanted) {
  const t = useT();
  const [charge, setCharge] = useState<Shown>();
  const [error, setError] = useState<string>();
  const [isEnding, setEnding] = useState(false);
  /** Counts the attempts; an answer to an earlier one is dropped. */
  const attempt = useRef(0);
  const isWanted = useRef(false);

  const newCode = async (id: string): Promise<QrisCharge> => {
    const made = await (make ? make(due) : chargeMidtransQRIS(id, due));
    // The guest has seen none of it, and what they pay with instead must not wait for it.
    if (!isWanted.current) void cancelLiveQris(made.payment_id);
    return made;
  };

  const settle = (paid: Shown) => {
    setCharge(undefined);
    if (billId) saveQrisCharge(billId, { ...paid, awaitingClose: true });
    onSettled(paid.amount);
  };
  const { check, checkNow } = useQrisSettlePoll(charge?.payment_id, (outcome) => {
    if (outcome.kind === 'settled') settle(charge!);
    else {
      // The gateway has one word for both.
      const isLate =
        outcome.reason === 'rejected' && hasEnded(Date.parse(charge?.expires_at ?? '') || Infinity);
      setCharge(undefined);
      if (billId) clearQrisCharge(billId);
      setError(t(isLate ? 'qris.expired' : `qris.${outcome.reason}`));
    }
  });

  const isWatched = active && charge !== undefined;
  const isBill = make === undefined;
  useEffect(() => {
    const outletId = getPairing()?.outletId;
    if (isWatched && billId && isBill && outletId) return showBillToGuest(outletId, billId);
  }, [isWatched, billId, isBill]);

  const show = (id: string, shown: Shown) => {
    setCharge(shown);
    saveQrisCharge(id, { ...shown, awaitingClose: false });
  };

  const start = async () => {
    if (!billId) return;
    if (paid > 0) return onSettled(paid);
    const mine = ++attempt.current;
    const isMine = () => mine === attempt.current;
    setError(undefined);
    try {
      const found = loadQrisCharge(billId) && (await recoverLiveQrisCharge(billId, due));
      const made = await (found ? takeOver(billId, found) : chargeAnew(billId));
      if (!isMine() || !made) return;
      if (made.settled) settle(made);
      else show(billId, made);
    } catch (failure) {
      if (isMine()) setError(translateApiError(failure, t, 'qris.failed'));
    }
  };

  const chargeAnew = async (id: string): Promise<Made> => {
    try {
      return { ...(await newCode(id)), amount: due };
    } catch (failure) {
      const found = await recoverLiveQrisCharge(id, due, failure);
      if (!found) throw failure;
      return takeOver(id, found);
    }
  };

  /** The same amount goes on; for another one the guest gets a new code, unless the old one is paid. */
  const takeOver = async (id: string, found: LiveChargeRecovery): Promise<Made> => {
    const { amountMismatch } = found;
    const settled = found.settled || (await isPaid(found.charge.payment_id));
    if (settled || amountMismatch === undefined) {
      return { ...found.charge, amount: found.amount ?? due, settled };
    }
    const outcome = await cancelLiveQris(found.charge.payment_id);
    if (outcome.kind === 'kept') throw outcome.error;
    clearQrisCharge(id);
    if (outcome.kind === 'settled') return { ...found.charge, amount: amountMismatch, settled: true };
    return { ...(await newCode(id)), amount: due };
  };

  // biome-ignore lint/correctness/useExhaustiveDependencies: a code is made when the guest wants one, not when texts change.
  useEffect(() => {
    if (!active) return;
    isWanted.current = true;
    // An offer for this way to pay may lower the sum in the same moment: the code is for what the guest reads.
    const starting = setTimeout(() => void start());
    return () => {
      clearTimeout(starting);
      attempt.current++;
      isWanted.current = false;
    };
  }, [active, billId, due]);

  /** Before another payment is taken. False when the guest may still pay this code, or just did. */
  const end = async (): Promise<boolean> => {
    if (!charge || !billId) return true;
    attempt.current++;
    setEnding(true);
    const outcome = await cancelLiveQris(charge.payment_id);
    setEnding(false);
    if (outcome.kind === 'kept') setError(translateApiError(outcome.error, t, 'qris.notEnded'));
    if (outcome.kind === 'settled') settle(charge);
    if (outcome.kind !== 'cancelled') return false;
    setCharge(undefined);
    if (outcome.isUnheard) saveQrisCharge(billId, { ...charge, awaitingClose: false, isUnheard: true });
    else clearQrisCharge(billId);
    return true;
  };

  return { charge, error, check, checkNow, start, end, isEnding };
}

/** The guest may have paid while nobody was watching. */
const isPaid = (paymentId: string): Promise<boolean> =>
  fetchQRISStatus(paymentId).then(
    ({ aggregator_status }) => aggregator_status === 'settled',
    () => false,
  );
