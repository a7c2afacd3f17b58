/*
 * Describes the customer writes that can wait in the outbox: what an entry of each kind holds, and
 * how it becomes a request. An entry carries its `clientEventId` into the body as
 * `client_event_id`, so a repeated request has the same id as the first.
 */
import type { NewCustomer } from '@meradin/wire/customers/customers';
import type { NewDebt } from '@meradin/wire/customers/debts';
import type { NewTopUp } from '@meradin/wire/customers/storedValue';
import type { RedeemVoucher } from '@meradin/wire/customers/vouchers';
import { byWhom, type WriteKinds } from '../outbox/queue/kind';

export interface CustomerWrites {
  /**
   * The customer has only a local id at this point, and the request leaves it out.
   */
  createCustomer: { localCustomerId: string; body: { name: string; phone?: string } };
  createDebt: {
    sourceOrderId: string;
    customerId: string;
    outletId: string;
    amountMinor: number;
    notes?: string;
    actorUserId: string;
  };
  /** Money for a member's balance. It was taken while the server could be asked, but no answer came. */
  topUp: { customerId: string; customerName: string; body: Omit<NewTopUp, 'client_event_id'> };
  redeemVoucher: { code: string; orderId: string; redeemedAmountMinor: number };
}

export const customerWrites: WriteKinds<CustomerWrites> = {
  createCustomer: {
    body: true,
    request: ({ body, clientEventId }) => ({
      path: '/v1/customers',
      body: { ...body, client_event_id: clientEventId } satisfies NewCustomer,
    }),
  },
  createDebt: {
    money: true,
    // The keys are readable names for the ids that a debt can't do without.
    needs: ({ sourceOrderId, customerId }) => ({ 'source order': sourceOrderId, customer: customerId }),
    // The body is put together field by field, because the entry's names differ from those the
    // server takes.
    request: (entry) => ({
      path: '/v1/debts',
      body: {
        source_order_id: entry.sourceOrderId,
        customer_id: entry.customerId,
        outlet_id: entry.outletId,
        amount_minor: entry.amountMinor,
        notes: entry.notes,
        actor_user_id: entry.actorUserId,
        client_event_id: entry.clientEventId,
      } satisfies NewDebt,
    }),
  },
  topUp: {
    money: true,
    kept: true,
    body: true,
    // The time of the top-up is handed over as `late`, apart from the body itself.
    request: ({ customerId, body, clientEventId, clientCreatedAt }) => ({
      path: `/v1/customers/${encodeURIComponent(customerId)}/stored-value/topup`,
      body: { ...body, client_event_id: clientEventId } satisfies NewTopUp,
      late: { client_created_at: clientCreatedAt },
    }),
  },
  redeemVoucher: {
    // The code goes into the path, and `byWhom` adds its fields to the body.
    request: (entry) => ({
      path: `/v1/vouchers/${encodeURIComponent(entry.code)}/redeem`,
      body: {
        order_id: entry.orderId,
        client_event_id: entry.clientEventId,
        ...byWhom(entry),
      } satisfies RedeemVoucher,
    }),
  },
};
