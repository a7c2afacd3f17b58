import type { Tender } from '@meradin/wire/bills/bills';
import { useStore } from '../platform/createStore';
import type { MoneyInHand } from '../submit/moneyInHand';
import { handedOverBefore, keepHandedOver } from './begunPayments';
import { manualTenderTick } from './manualTick';
import { isBalance, isVoucher } from './payingNow';
import { isInPoints } from './pointsOffer';
import { keptStore, peekKept } from './useKept';

/** What a member has spent at another till meanwhile. */
const GONE: Record<string, ((part: Tender) => boolean) | undefined> = {
  stored_value_insufficient: isBalance,
  loyalty_points_insufficient: isInPoints,
};

/**
 * What the guest has handed over while the rest is still to pay. It stays with the order, whatever becomes of the sheet
 * and of the program.
 */
export function useHandedOver(
  payment: object,
  begin: {
    /** Sent before without anybody learning what became of it. */
    sent?: readonly Tender[] | undefined;
    arrived: Tender | null;
    inHand?: Tender | undefined;
  },
) {
  const known = peekKept<MoneyInHand>(payment, 'handedOver');
  const store = keptStore(payment, 'handedOver', known ?? handedOverAtFirst(payment, begin));
  const hand = useStore(store);
  return {
    ...hand,
    change: (next: Partial<MoneyInHand>) => {
      store.set((now) => ({ ...now, ...next }));
      keepHandedOver(payment, store.get());
    },
    /** The payment is on its way with all of it. */
    send: () => keepHandedOver(payment),
    /** Refused, so nothing was taken: the guest's money is as it was, but for what can't pay any more. */
    takeBack: (why: string | null | undefined) => {
      const isGone = GONE[why ?? ''];
      store.set((now) => ({
        ...now,
        parts: now.parts.filter((part) => !isVoucher(part) && !isGone?.(part)),
      }));
      keepHandedOver(payment, store.get());
    },
  };
}

function handedOverAtFirst(
  payment: object,
  { sent, arrived, inHand }: Parameters<typeof useHandedOver>[1],
): MoneyInHand {
  const last = sent?.at(-1) ?? inHand;
  if (sent) return { parts: sent.slice(0, -1), seen: last && needsEyes(last) ? last : undefined };
  const { parts, seen } = handedOverBefore(payment);
  return {
    parts: [...(arrived ? [arrived] : []), ...parts],
    seen: last && needsEyes(last) ? last : seen,
  };
}

const needsEyes = ({ method }: Tender): boolean => manualTenderTick(method) !== null;
