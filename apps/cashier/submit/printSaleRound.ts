import type { SaleAnswer } from '@meradin/wire/sales';
import { localSaleId } from '../api/clientEventId';
import type { EntryOf } from '../api/outbox/entry';
import { isKitchenRound, ticketOf } from '../api/outbox/kitchenRound';
import { slots } from '../api/outbox/slots';
import type { Sent } from '../api/raceOrEnqueue';
import { type KitchenRound, printAnsweredRound, printQueuedRound, slipOf } from '../api/tabsKitchen';

/** Where guests pay first, the kitchen learns of an order when it is paid, whatever the connection does. */
export function printSaleRound(entry: EntryOf<'sale'>, sent: Sent<SaleAnswer>): void {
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
  else printQueuedRound(round, sent);
}
