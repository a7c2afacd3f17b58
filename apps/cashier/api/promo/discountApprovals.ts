import type {
  AskDiscountCode,
  CodeRecipients,
  DiscountApproval,
  DiscountCode,
  KeepDiscountApproval,
  PaymentApproval,
  TypedCode,
} from '@meradin/wire/promo/discountApprovals';
import { apiFetch, apiSend } from '../http/client';

export const keepDiscountApproval = (approval: KeepDiscountApproval): Promise<DiscountApproval> =>
  apiSend('POST', '/v1/discount-approvals', approval);

export const fetchCodeRecipients = (outletId: string): Promise<CodeRecipients> =>
  apiFetch(`/v1/discount-codes/recipients?outlet_id=${encodeURIComponent(outletId)}`);

export const requestDiscountCode = (wanted: AskDiscountCode): Promise<DiscountCode> =>
  apiSend('POST', '/v1/discount-codes', wanted);

export const verifyDiscountCode = (id: string, typed: TypedCode): Promise<DiscountApproval> =>
  apiSend('POST', `/v1/discount-codes/${encodeURIComponent(id)}/verify`, typed);

export const approvePaymentByCode = (id: string, typed: TypedCode): Promise<PaymentApproval> =>
  apiSend('POST', `/v1/discount-codes/${encodeURIComponent(id)}/approve-payment`, typed);
