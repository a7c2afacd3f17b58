import type { Tender } from '@meradin/wire/bills/bills';
import type { QrisCharge } from '@meradin/wire/payment/qris';
import { useEffect, useEffectEvent, useState } from 'react';
import { cancelLiveQris } from '../../payment/qris/cancelLiveQris';
import { clearQrisCharge, loadQrisCharge, saveQrisCharge, unheardOf } from '../../payment/qris/savedCharge';

/**
 * The code that was made for a member's balance before, when that payment was left. It is ended, so that nobody pays it
 * beside the next one. As long as nobody can say whether it was paid, money that a cashier has seen may be that of this
 * code, and would count twice. `billId` is what this payment keeps its own code by.
 */
export function useLeftCode(customerId: string, billId: string, onPaid: () => void) {
  const [left, setLeft] = useState(() => loadQrisCharge(customerId));
  const [paidBefore, setPaidBefore] = useState(0);
  const forget = () => {
    clearQrisCharge(customerId);
    setLeft(null);
  };
  const endLeft = useEffectEvent(async () => {
    if (!left) return;
    const outcome = await cancelLiveQris(left.payment_id);
    if (outcome.kind === 'settled') {
      setPaidBefore(left.amount);
      forget();
      onPaid();
    } else if (outcome.kind === 'cancelled') {
      // Asked again, the server only knows that it was ended.
      if (outcome.isUnheard) saveQrisCharge(customerId, { ...left, isUnheard: true });
      else if (!left.isUnheard) forget();
    }
  });
  const keepOwn = useEffectEvent(() => {
    const own = loadQrisCharge(billId);
    if (own) saveQrisCharge(customerId, own);
  });
  useEffect(() => {
    void endLeft();
    return keepOwn;
  }, []);

  return {
    leftCode: left ? unheardOf(left) : undefined,
    /** What the guest had paid by it after all. It is on the balance, and somebody may be about to book it once more. */
    paidBefore,
    /** The till may die before this payment is left. */
    keep: (code: QrisCharge, amount: number) =>
      saveQrisCharge(customerId, { ...code, amount, awaitingClose: false }),
    /** Its money is on the balance, or on its way there. */
    noteTaken: ({ method, code_id }: Tender) => {
      if (code_id || method === 'qris_dynamic') forget();
    },
  };
}
