import type { BillBreakdown, CloseOrder, PartialPayment } from '@meradin/wire/bills/orderPayments';
import type { NewReceiptLink } from '@meradin/wire/payment/receiptLinks';
import type { PromoBlock } from '@meradin/wire/promo/promotions';
import { hasSaldoLeg } from '../customers/saldoLeg';
import { byWhom, type UploadBackoff, type WriteKinds } from '../outbox/queue/kind';
import { rentalSentAt } from '../outbox/rentalSentAt';
import { slots } from '../outbox/slots';
import { type QueuedTender, tenderOfQueued } from './queuedTender';

export interface PaymentWrites {
  closeAndPay: { localOrderId: string; body: CloseOrder; paidTableId?: string };
  partialPayment: QueuedTender & {
    orderId: string;
    actorUserId: string;
    deviceId?: string;
    bill?: { bill_total_minor: number; bill_breakdown: BillBreakdown };
    promo?: PromoBlock;
    promoDiscountAmount?: number;
    notes?: string;
    preorder?: boolean;
    momentDepositTotalMinor?: number;
    /** Whose goods it is for. */
    customerName?: string;
  };
  receiptPhoto: UploadBackoff & {
    fileUri: string;
    mimeType: string;
    target: { kind: 'expense' | 'till_movement'; id?: string; clientEventId?: string };
  };
  receiptLink: { token: string; orderId: string };
}

const pathOf = (orderId: string, action: string) => `/v1/orders/${encodeURIComponent(orderId)}/${action}`;

/** What a counter sale is called until the server has given it an id. */
const SALE = 'sale-local-';
export const isLinkOfSale = ({ orderId }: PaymentWrites['receiptLink']) => orderId.startsWith(SALE);

export const paymentWrites: WriteKinds<PaymentWrites> = {
  closeAndPay: {
    money: true,
    kept: true,
    body: true,
    request: (entry) => {
      const { body, localOrderId, clientEventId, clientCreatedAt, enqueuedAt } = entry;
      const { kitchen_printed } = slots.roundPrinting(clientEventId);
      const stops = body.rental_stops?.map((stop) => ({
        ...stop,
        device_sent_at: rentalSentAt(stop.device_sent_at, enqueuedAt),
      }));
      return {
        path: pathOf(localOrderId, 'close-and-pay'),
        body: {
          ...body,
          ...byWhom(entry),
          wait_for_open_shift: !hasSaldoLeg(body.payment?.method, body.payments),
        },
        late: {
          ...(stops && { rental_stops: stops }),
          wait_for_open_shift: true,
          queued: true,
          client_created_at: body.client_created_at ?? clientCreatedAt,
          ...(kitchen_printed && { kitchen_printed }),
        },
      };
    },
  },
  partialPayment: {
    money: true,
    request: (entry) => {
      const { promo, bill } = entry;
      return {
        path: pathOf(entry.orderId, 'partial-pay'),
        body: {
          client_event_id: entry.clientEventId,
          ...tenderOfQueued(entry),
          actor_user_id: entry.actorUserId,
          ...byWhom(entry),
          client_created_at: entry.clientCreatedAt,
          device_id: entry.deviceId,
          ...bill,
          ...(promo && { promo, promo_discount_amount: entry.promoDiscountAmount ?? discountOf(promo) }),
          notes: entry.notes?.trim() || undefined,
        } satisfies PartialPayment,
        // Live, the server checks it; only what comes out of a queue has happened already.
        ...(entry.preorder && {
          late: {
            queued: true,
            device_sent_at_ms: Date.now(),
            moment_deposit_total_minor: entry.momentDepositTotalMinor,
          } satisfies Partial<PartialPayment>,
        }),
      };
    },
  },
  receiptPhoto: { request: null },
  receiptLink: {
    silent: true,
    knownIsDone: true,
    request: (entry) => ({
      path: '/v1/receipt-links',
      // The server keeps a link for a sale that it will only get later.
      body: {
        token: entry.token,
        ...(isLinkOfSale(entry)
          ? { sale_client_event_id: entry.orderId.slice(SALE.length) }
          : { order_id: entry.orderId }),
      } satisfies NewReceiptLink,
    }),
  },
};

const discountOf = ({ promotions = [] }: PromoBlock) =>
  promotions.reduce((sum, { amount_minor }) => sum + amount_minor, 0);
