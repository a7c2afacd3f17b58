/*
 * Sends a bill that was opened at the till and ties its local id to the id and number the server
 * gives. On a conflict it looks the bill up by its event id and goes on as if the first answer had
 * come. Either way `opened` tells the kitchen and returns the ids for the rewrite.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { classifyError, drainErrorMessage, failureOutcome } from '../classify';
import { lookupOrderByEventId, sendEntry, tenantHeaders } from '../drainRequest';
import { tellKitchen } from '../kitchenRound';
import type { DrainOutcome } from '../outcome';
import type { EntryOf } from '../queue/entry';
import type { DrainStep, PassContext } from '../step';

interface OpenedBill {
  order_id: string;
  order_number: string;
  kitchen_print_owner?: string;
}

export const drainOpenTab: DrainStep<'openTab'> = async (entry, pass) => {
  const { titipan } = entry.body;
  try {
    const goods = titipan && { titipan: { ...titipan, follows_minor: paidSince(entry, pass) } };
    const bill = await sendEntry<OpenedBill>(entry, goods);
    return opened(entry, bill.order_id, bill.order_number, bill.kitchen_print_owner);
  } catch (error) {
    const text = drainErrorMessage(error);
    return classifyError(text) === '409' ? findOpened(entry, text) : failureOutcome(error);
  }
};

/** Nobody at another till may give it back before it has come. */
function paidSince({ localOrderId }: EntryOf<'openTab'>, { queued }: PassContext): number | undefined {
  // Payments still queued for this bill under its local id: 3,000 and 4,200 give 7,200. With none
  // the result is undefined, not zero.
  const paid = queued().flatMap((entry) =>
    entry.kind === 'partialPayment' && entry.orderId === localOrderId ? entry.amountMinor : [],
  );
  return paid.length > 0 ? addAmounts(paid) : undefined;
}

/** The server has a bill of this event already, and doesn't say which. */
async function findOpened(entry: EntryOf<'openTab'>, text: string): Promise<DrainOutcome> {
  const bill = await lookupOrderByEventId(entry.body.outlet_id, entry.clientEventId, tenantHeaders(entry));
  // Without an answer nothing is known about the bill, so the entry stays and the pass ends here.
  if (bill === 'unreachable') return { outcome: 'transient', error: text, endsPass: true };
  if (!bill) return { outcome: 'quarantine', error: `409 (lookup failed): ${text}` };
  // The lookup doesn't say who prints for the kitchen, so the print owner stays undefined.
  return opened(entry, bill.orderId, bill.orderNumber);
}

function opened(
  entry: EntryOf<'openTab'>,
  orderId: string,
  orderNumber: string,
  printOwner?: string,
): DrainOutcome {
  const { localOrderId, body, ticket } = entry;
  tellKitchen(entry, printOwner, {
    localOrderId: orderId,
    orderNumber,
    lines: body.lines,
    ticket: ticket && { ...ticket, orderNumber },
  });
  return { outcome: 'acked', idRewrite: { localOrderId, orderId, orderNumber } };
}
