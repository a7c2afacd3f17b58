import type { Tender } from '@meradin/wire/bills/bills';
import type { BillBreakdown, PartialPayment } from '@meradin/wire/bills/orderPayments';
import { getPairedDeviceId } from '../http/pairedDevice';
import { resolveOrderId } from '../outbox/ids/serverIds';
import type { EntryOf } from '../outbox/queue/entry';
import { tabSyncRejectedReason } from '../outbox/refused/quarantine';
import { queuedTender } from '../payment/queuedTender';
import { patienceFor } from '../write/acknowledgement';
import { isLocalOrderId } from '../write/clientEventId';
import { newWrite } from '../write/newWrite';
import { holdPaymentWhile } from '../write/paymentInProgress';
import { raceOrEnqueue } from '../write/raceOrEnqueue';
import { sendWrite } from '../write/sendWrite';
import { joinForPayment } from './payTogether';
import { noteTaken } from './tabsCache';
import { whileUnderWay } from './tabsUnderWay';

export interface TabPayment {
  orderId: string;
  tender: Tender;
  /** What the bill comes to by this till's figures. */
  bill: Pick<PartialPayment, 'promo' | 'promo_discount_amount'> & {
    bill_total_minor: number;
    bill_breakdown: BillBreakdown;
  };
  actorUserId?: string;
  /** Of goods that somebody has left or ordered: the order may be gone once its money is refused. */
  nota?: { number: string; customerName: string };
  /** The same for each try of one payment. */
  clientEventId: string;
}

/**
 * Takes money for a bill that stays open. Rejects when the server refuses it; without an answer it goes into the
 * queue. "blocked": an earlier write of the bill was refused, and a person has to decide about that first.
 */
export async function submitTabPayment(payment: TabPayment): Promise<'posted' | 'queued' | 'blocked'> {
  await joinForPayment(payment.orderId);
  const orderId = resolveOrderId(payment.orderId);
  if (await tabSyncRejectedReason(orderId).catch(() => null)) return 'blocked';
  const { tender, actorUserId = '' } = payment;
  const { promo, promo_discount_amount: promoDiscountAmount, ...bill } = payment.bill;
  const entry: EntryOf<'partialPayment'> = {
    kind: 'partialPayment',
    ...newWrite(payment.clientEventId),
    orderId,
    ...queuedTender(tender),
    actorUserId,
    deviceId: getPairedDeviceId() ?? undefined,
    ...(payment.nota && { notaNumber: payment.nota.number, customerName: payment.nota.customerName }),
    bill,
    ...(promo && { promo, promoDiscountAmount }),
  };
  const send = isLocalOrderId(orderId) ? null : () => sendWrite(entry);
  const sent = await whileUnderWay(
    orderId,
    holdPaymentWhile(() => raceOrEnqueue(entry, send, patienceFor([tender]))),
  );
  if (sent.kind === 'queued') return 'queued';
  noteTaken({ entry });
  return 'posted';
}
