import type { KitchenPrintOwner } from '@meradin/wire/bills/bills';
import type { SaleAnswer } from '@meradin/wire/bills/sales';
import { memberStand } from '@meradin/wire/customers/memberStand';
import type { MemberStand } from '@meradin/wire/customers/points';
import { numberOnReceipt } from '../api/bills/ownNumber';
import { answerForPaper, calledOnPaper } from '../api/bills/paperNumber';
import { createSale } from '../api/bills/sales';
import { closeAndPayTab } from '../api/bills/tabsClose';
import { hasSaldoLeg } from '../api/customers/saldoLeg';
import type { EntryOf } from '../api/outbox/queue/entry';
import { cancelEntry } from '../api/outbox/queue/queue';
import { SALE_ACK_RACE_MS } from '../api/write/acknowledgement';
import { isLocalOrderId, localSaleId } from '../api/write/clientEventId';
import { raceOrEnqueue } from '../api/write/raceOrEnqueue';
import { sendNow } from '../api/write/sendNow';
import type { PaymentWrite } from './paymentWrite';
import { printSaleRound } from './printSaleRound';

export interface BookedSale {
  orderId: string;
  orderNumber: string;
  /** By which the kitchen calls whoever takes it away, where that is known. */
  called?: string;
  /** The bill had grown meanwhile, and the rest is still to be paid. */
  isPart?: boolean;
  /** What it has left its member with. */
  member?: MemberStand;
}

export type SaleResult =
  | ({ kind: 'answered'; kitchenPrintOwner?: KitchenPrintOwner } & BookedSale)
  | {
      kind: 'queued';
      /** Local, until the server has given it one. */
      orderId: string;
      localReceiptNumber: string;
      /** The write that waits in the queue. */
      sentAs?: string;
      /** The server's answer, if it still comes by itself. */
      late: Promise<BookedSale | null>;
      /** The same, if it comes while paper can wait for its number. */
      forPaper?: Promise<BookedSale | null>;
    };

export const sendPayment = (
  { entry, localReceiptNumber }: PaymentWrite,
  /** There is a record of it on the device. */
  isKept: boolean,
): Promise<SaleResult> =>
  entry.kind === 'sale'
    ? sendSale(entry, localReceiptNumber, isKept)
    : sendClose(entry, localReceiptNumber, isKept);

async function sendSale(
  entry: EntryOf<'sale'>,
  localReceiptNumber: string,
  isKept: boolean,
): Promise<SaleResult> {
  const { clientEventId, body } = entry;
  const send = () => createSale(entry);
  const sent = hasSaldoLeg(body.payment?.method, body.payments)
    ? { kind: 'answered' as const, answer: await sendNow(entry, send) }
    : await raceOrEnqueue(entry, send, SALE_ACK_RACE_MS, { isKept });
  const answerInTime =
    sent.kind === 'queued' ? answerForPaper(clientEventId, numberOnReceipt(entry), sent) : undefined;
  printSaleRound(entry, sent, answerInTime);
  if (sent.kind === 'answered') {
    return { kind: 'answered', ...bookedAs(sent.answer), kitchenPrintOwner: sent.answer.kitchen_print_owner };
  }
  const forPaper = answerInTime?.then((answer) => answer && numbered(answer));
  const late = sent.late
    ?.then(async (answer) => {
      const booked = takeBack(clientEventId, answer);
      return (await forPaper) ?? { ...booked, called: await calledOnPaper(clientEventId) };
    })
    .catch(() => null);
  return {
    kind: 'queued',
    orderId: localSaleId(clientEventId),
    localReceiptNumber,
    sentAs: clientEventId,
    late: late ?? Promise.resolve(null),
    forPaper,
  };
}

const numbered = (answer: SaleAnswer): BookedSale => ({ ...bookedAs(answer), called: answer.order_number });

/** The server has the sale, so its queued copy goes. Should that be sent all the same, it changes nothing. */
function takeBack(clientEventId: string, answer: SaleAnswer): BookedSale {
  const stitchPlaceholder = { from: localSaleId(clientEventId), to: answer.order_id };
  // Waits for a running drain, and the receipt must not wait for that.
  cancelEntry(clientEventId, { kind: 'sale', stitchPlaceholder }).catch(() => undefined);
  return bookedAs(answer);
}

async function sendClose(
  entry: EntryOf<'closeAndPay'>,
  localReceiptNumber: string,
  isKept: boolean,
): Promise<SaleResult> {
  const closed = await closeAndPayTab(entry, isKept);
  if (!closed.isPending) return { kind: 'answered', ...bookedAs(closed) };
  const late =
    closed.late?.then(
      (answer) => answer && bookedAs(answer),
      () => null,
    ) ?? Promise.resolve(null);
  return {
    kind: 'queued',
    orderId: closed.order_id,
    // The guests' bill may have had its number for hours; what the till calls one by itself is no number.
    localReceiptNumber: (!isLocalOrderId(closed.order_id) && closed.order_number) || localReceiptNumber,
    sentAs: entry.clientEventId,
    late,
  };
}

const bookedAs = (
  answer: { order_id: string; order_number: string; due_minor?: number } & MemberStand,
): BookedSale => ({
  orderId: answer.order_id,
  orderNumber: answer.order_number,
  ...(answer.due_minor && { isPart: true }),
  member: memberStand(answer),
});
