import type { SaleAnswer } from '@meradin/wire/bills/sales';
import { type KitchenRound, printAnsweredRound, printQueuedRound, slipOf } from '../api/bills/tabsKitchen';
import { isKitchenRound, ticketOf } from '../api/outbox/kitchenRound';
import type { EntryOf } from '../api/outbox/queue/entry';
import { slots } from '../api/outbox/slots';
import { localSaleId } from '../api/write/clientEventId';
import type { Sent } from '../api/write/raceOrEnqueue';

/** Where guests pay first, the kitchen learns of an order when it is paid, whatever the connection does. */
export function printSaleRound(
  entry: EntryOf<'sale'>,
  sent: Sent<SaleAnswer>,
  forPaper?: Promise<SaleAnswer | null>,
): void {
  const ticket = isKitchenRound(entry) && ticketOf(entry);
  if (!ticket) return;
  const { clientEventId, clientCreatedAt = entry.enqueuedAt, body } = entry;
  const round: KitchenRound = {
    clientEventId,
    kind: entry.kind,
    printMode: body.kitchen_print_client_mode === 'kitchen_device' ? 'kitchen_device' : 'cashier',
    ticket,
    slip: slipOf(ticket, {
      orderId: localSaleId(clientEventId),
      clientCreatedAt,
      tableLabel: slots.tableLabelFromBody(body),
    }),
  };
  if (sent.kind === 'answered') printAnsweredRound(round, sent.answer);
  else void printQueuedRound(round, sent, forPaper);
}
