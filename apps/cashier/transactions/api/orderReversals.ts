import type {
  OrderRefund,
  OrderRefundList,
  RefundResult,
  VoidResult,
} from '@meradin/wire/transactions/orderReversals';
import { apiFetch, apiSend } from '../../api/http/client';
import { getPairedDeviceId } from '../../api/http/pairedDevice';
import { noteCashReturned } from '../../api/shift/shiftReports';
import { forgetOwnerCodeCart, tabCodeKey } from '../../session/approval/ownerCodes';
import { requireShift } from '../../shift/needShift';

export type { OrderRefund, RefundResult } from '@meradin/wire/transactions/orderReversals';

export interface Reversal {
  orderId: string;
  reason: string;
  actorUserId: string;
  /** Empty when nobody had to agree. */
  managerOverrideUserId: string;
  /** Stays the same for as long as it isn't known what became of the first try. */
  clientEventId: string;
  /** The proof of an approval that the server gave. */
  managerOverrideToken?: string;
}

export interface LineRefund extends Partial<Omit<Reversal, 'orderId'>> {
  orderId: string;
  /** `quantity` is decimal text; of played time there are `minutes` instead. */
  lines: readonly { orderItemId: string; quantity: string; minutes?: number }[];
  /** What the till showed. The server refuses when it arrives at another sum. */
  expectedAmountMinor?: number;
  /** What really left the drawer. */
  cashHandOverMinor?: number;
  reasonCode?: string;
  refundTip?: boolean;
  refundDelivery?: boolean;
}

/** Takes it back whole. Gives what leaves the drawer. */
export async function voidOrder(reversal: Reversal & { opensAgain?: boolean }): Promise<number> {
  const returned = await reverse<VoidResult>(reversal, 'void', {
    reason: reversal.reason,
    ...(reversal.opensAgain && { opens_again: true }),
    ...signatureOf(reversal),
  });
  noteCashReturned(returned.cash_hand_over_minor);
  forgetOwnerCodeCart(tabCodeKey(reversal.orderId));
  return returned.cash_hand_over_minor;
}

/** The wrong order was called off, of which nobody had paid anything: it stands again. */
export const openCalledOff = (orderId: string, clientEventId: string): Promise<VoidResult> =>
  apiSend('POST', orderPath(orderId, 'void'), {
    reason: '',
    opens_again: true,
    client_event_id: clientEventId,
  });

/** Gives back what two tills were paid for. The sale stays. Gives what leaves the drawer. */
export async function returnOverpaid(by: Omit<Reversal, 'reason'>): Promise<number> {
  const returned = await reverse<VoidResult>(by, 'return-overpaid', signatureOf(by));
  noteCashReturned(returned.cash_hand_over_minor);
  return returned.cash_hand_over_minor;
}

export async function refundOrder(refund: Reversal & { amount: number }): Promise<void> {
  const { amount, reason } = refund;
  const body = { amount, reason, ...signatureOf(refund) };
  const returned = await reverse<RefundResult>(refund, 'refund', body);
  noteCashReturned(returned.cash_hand_over_minor);
}

export async function refundOrderLines(refund: LineRefund): Promise<RefundResult> {
  const result = await reverse<RefundResult>(refund, 'refund', {
    // A tip can go back alone.
    ...(refund.lines.length > 0 && {
      lines: refund.lines.map(({ orderItemId, quantity, minutes }) => ({
        order_item_id: orderItemId,
        quantity,
        ...(minutes && { minutes }),
      })),
    }),
    expected_amount_minor: refund.expectedAmountMinor,
    // An older till would leave these parts of the sum out of what it shows.
    shows_aggregator_return: true,
    shows_cash_rounding: true,
    cash_hand_over_minor: refund.cashHandOverMinor,
    reason: refund.reason,
    reason_code: refund.reasonCode || undefined,
    ...signatureOf(refund),
    ...(refund.refundTip && { refund_tip: true }),
    ...(refund.refundDelivery && { refund_delivery: true }),
  });
  noteCashReturned(result.cash_hand_over_minor);
  return result;
}

export async function listOrderRefunds(orderId: string): Promise<OrderRefund[]> {
  return (await apiFetch<OrderRefundList>(orderPath(orderId, 'refunds'))).refunds;
}

const orderPath = (orderId: string, action: string) => `/v1/orders/${encodeURIComponent(orderId)}/${action}`;

const signatureOf = (by: Partial<Reversal>) => ({
  actor_user_id: by.actorUserId,
  manager_override_user_id: by.managerOverrideUserId,
  client_event_id: by.clientEventId,
});

async function reverse<Answer>(
  { orderId, managerOverrideToken: token }: { orderId: string; managerOverrideToken?: string },
  action: 'void' | 'refund' | 'return-overpaid',
  body: object,
): Promise<Answer> {
  await requireShift();
  return apiSend<Answer>(
    'POST',
    orderPath(orderId, action),
    { ...body, device_id: getPairedDeviceId() || undefined },
    { approval: token },
  );
}
