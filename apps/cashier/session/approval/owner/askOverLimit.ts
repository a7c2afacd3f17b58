import type { DiscountApproval } from '@meradin/wire/promo/discountApprovals';
import { getTillTenant } from '../../../api/outlet/useTillTenant';
import { useStore } from '../../../platform/createStore';
import type { ManagerQuestion } from '../askManager';
import { createQuestions } from '../createQuestions';
import type { PinResult } from '../useManagerPinExchange';

export interface OverLimitQuestion extends ManagerQuestion {
  /** What keeps a sent code with its order, see `ownerCodes`. */
  cartKey: string;
  orderId?: string;
  /** How the order is called, for an owner who is elsewhere. */
  orderRef: string;
  amount: number;
  base: number;
  reason?: string;
  /** No discount is asked for, but to correct how this payment came in. */
  paymentId?: string;
}

/** A manager's PIN, or what an owner has agreed to from afar. */
type OverLimitAnswer =
  | { by: 'pin'; pin: PinResult }
  | { by: 'owner'; approval: DiscountApproval }
  | { by: 'owner'; token: string };

const questions = createQuestions<OverLimitQuestion, OverLimitAnswer>();
export const useAskedOverLimit = () => useStore(questions.asked);
export const hostOverLimit = questions.host;
export const askOverLimit = questions.ask;

export const takesOwnerCodes = (): boolean => getTillTenant()?.discount_owner_code === true;
