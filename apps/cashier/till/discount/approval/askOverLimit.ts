import type { DiscountApproval } from '@meradin/wire/promo/discountApprovals';
import { createStore, useStore } from '../../../platform/createStore';
import type { ManagerQuestion } from '../../../session/approval/askManager';
import type { PinResult } from '../../../session/approval/useManagerPinExchange';

export interface OverLimitQuestion extends ManagerQuestion {
  /** What keeps a sent code with its order, see `ownerCodes`. */
  cartKey: string;
  orderId?: string;
  /** How the order is called, for an owner who is elsewhere. */
  orderRef: string;
  amount: number;
  base: number;
  reason?: string;
}

/** A manager's PIN, or what an owner has agreed to from afar. */
export type OverLimitAnswer = { by: 'pin'; pin: PinResult } | { by: 'owner'; approval: DiscountApproval };

interface Asked {
  question: OverLimitQuestion;
  answer: (given: OverLimitAnswer | null) => void;
}

const asked = createStore<Asked | null>(null);
export const useAskedOverLimit = () => useStore(asked);

let hosts = 0;

/** For as long as something shows the questions. */
export function hostOverLimit(): () => void {
  hosts += 1;
  return () => {
    hosts -= 1;
    asked.get()?.answer(null);
  };
}

/** Null when nobody agreed. */
export function askOverLimit(question: OverLimitQuestion): Promise<OverLimitAnswer | null> {
  asked.get()?.answer(null);
  return new Promise((resolve) => {
    if (hosts === 0) return resolve(null);
    asked.set({
      question,
      answer: (given) => {
        asked.set(null);
        resolve(given);
      },
    });
  });
}
