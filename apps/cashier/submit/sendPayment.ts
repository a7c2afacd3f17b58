import type { KitchenPrintOwner } from '@meradin/wire/bills';
import type { CloseOrder } from '@meradin/wire/orderPayments';
import type { NewSale, SaleAnswer } from '@meradin/wire/sales';
import { type RaceOutcome, raceWithTimeout, SALE_ACK_RACE_MS } from '../api/acknowledgement';
import { localSaleId } from '../api/clientEventId';
import { drain } from '../api/outbox/drain';
import type { EntryOf } from '../api/outbox/entry';
import { cancelEntry, enqueue } from '../api/outbox/queue';
import { isRefusal } from '../api/refusal';
import { createSale } from '../api/sales';
import { closeAndPayTab } from '../api/tabs';
import type { PaymentWrite } from './paymentWrite';

export interface BookedSale {
  orderId: string;
  orderNumber: string;
}

export type SaleResult =
  | ({ kind: 'answered'; kitchenPrintOwner?: KitchenPrintOwner } & BookedSale)
  | {
      kind: 'queued';
      /** Local, until the server has given it one. */
      orderId: string;
      localReceiptNumber: string;
      /** The server's answer, if it still comes by itself. */
      late: Promise<BookedSale | null>;
    };

type SaleEntry = EntryOf<'sale'>;

export const sendPayment = ({ entry, localReceiptNumber }: PaymentWrite): Promise<SaleResult> =>
  entry.kind === 'sale' ? sendSale(entry, localReceiptNumber) : sendClose(entry, localReceiptNumber);

/** Sells at the counter: without an answer in time the sale goes into the queue, and the guest has a receipt. */
async function sendSale(entry: SaleEntry, localReceiptNumber: string): Promise<SaleResult> {
  let race: RaceOutcome<SaleAnswer>;
  try {
    race = await raceWithTimeout(createSale(entry.body as NewSale, entry), SALE_ACK_RACE_MS);
  } catch (error) {
    if (isRefusal(error)) throw error;
    await enqueue(entry);
    return queued(entry, localReceiptNumber);
  }
  if (race.kind === 'settled') {
    drain().catch(() => undefined);
    return answered(race.result);
  }
  const { pending } = race;
  try {
    await enqueue(entry);
  } catch (error) {
    // The device can't keep the sale, but the server may still have taken it.
    console.warn('submit: a sale was not queued', error);
    return answered(await pending);
  }
  return queued(entry, localReceiptNumber, pending);
}

async function sendClose(
  { localOrderId, body, authoredOffline, paidTableId }: EntryOf<'closeAndPay'>,
  localReceiptNumber: string,
): Promise<SaleResult> {
  const closed = await closeAndPayTab(localOrderId, body as CloseOrder, { authoredOffline, paidTableId });
  const booked = { orderId: closed.order_id, orderNumber: closed.order_number };
  return closed.pending
    ? { kind: 'queued', orderId: closed.order_id, localReceiptNumber, late: Promise.resolve(null) }
    : { kind: 'answered', ...booked };
}

const bookedAs = ({ order_id, order_number }: SaleAnswer): BookedSale => ({
  orderId: order_id,
  orderNumber: order_number,
});

const answered = (answer: SaleAnswer): SaleResult => ({
  kind: 'answered',
  ...bookedAs(answer),
  kitchenPrintOwner: answer.kitchen_print_owner,
});

const queued = (
  { clientEventId }: SaleEntry,
  localReceiptNumber: string,
  pending?: Promise<SaleAnswer>,
): SaleResult => ({
  kind: 'queued',
  orderId: localSaleId(clientEventId),
  localReceiptNumber,
  late: pending ? followLate(clientEventId, pending) : Promise.resolve(null),
});

/** Takes the queued copy back; should it be sent all the same, the server knows it by its event id. */
async function followLate(clientEventId: string, pending: Promise<SaleAnswer>): Promise<BookedSale | null> {
  const answer = await pending.catch(() => null);
  if (!answer) return null;
  const stitchPlaceholder = { from: localSaleId(clientEventId), to: answer.order_id };
  // Waits for a running drain, and the receipt must not wait for that.
  cancelEntry(clientEventId, { kind: 'sale', stitchPlaceholder }).catch(() => undefined);
  return bookedAs(answer);
}
