import type { PaidWay } from './bills.ts';

/** All that stays known of how money came in: on receipts, in lists, and where it pays for another bill. */
export const paidWay = (payment: PaidWay): { [Field in keyof Required<PaidWay>]: PaidWay[Field] } => ({
  method: payment.method,
  custom_method_id: payment.custom_method_id,
  custom_method_name: payment.custom_method_name,
});
