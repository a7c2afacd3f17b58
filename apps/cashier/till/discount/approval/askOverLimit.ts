import type { DiscountApproval } from '@meradin/wire/promo/discountApprovals';
import { useStore } from '../../../platform/createStore';
import type { ManagerQuestion } from '../../../session/approval/askManager';
import { createQuestions } from '../../../session/approval/createQuestions';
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
type OverLimitAnswer = { by: 'pin'; pin: PinResult } | { by: 'owner'; approval: DiscountApproval };

const questions = createQuestions<OverLimitQuestion, OverLimitAnswer>();
export const useAskedOverLimit = () => useStore(questions.asked);
export const hostOverLimit = questions.host;
export const askOverLimit = questions.ask;
