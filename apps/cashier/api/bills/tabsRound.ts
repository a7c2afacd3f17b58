import type { BillLine } from '@meradin/wire/bills/bills';
import type { EntryOf } from '../outbox/queue/entry';
import type { KitchenTicket } from '../outbox/slots';
import { TAB_ACK_RACE_MS } from '../write/acknowledgement';
import { raceOrEnqueue, type Sent } from '../write/raceOrEnqueue';
import { dropRecord, keepRecord } from '../write/writeRecords';
import { numberOnTicket } from './ownNumber';
import { answerForPaper } from './paperNumber';
import { noteTaken } from './tabsCache';
import { printAnsweredRound, printQueuedRound, type RoundAnswer, slipOf } from './tabsKitchen';
import type { ShownReductions } from './writes';

export interface RoundOptions {
  /** False for a bill or lines that print nothing in the kitchen. */
  kitchenRound?: boolean;
  /** They have keyed it on this till. */
  byGuests?: boolean;
  kitchenPrintMode?: 'cashier' | 'kitchen_device';
  tableCode?: string;
  /** Prints the round here when the server has answered and says that this till does it. */
  printKitchenTicketOnline?: boolean;
  /** Of the reductions with which a bill begins. */
  shown?: ShownReductions;
}

/** What an entry keeps of its round, so that its slip can still be printed after a restart. */
export const roundFields = (
  { kitchenRound, kitchenPrintMode = 'cashier', byGuests }: RoundOptions,
  ticket: KitchenTicket,
) =>
  kitchenRound === false
    ? { kitchenRound }
    : { ticket, kitchenPrintClientMode: kitchenPrintMode, ...(byGuests && { byGuests }) };

interface Round<A> {
  entry: EntryOf<'openTab'> | EntryOf<'addLines'>;
  outletId: string;
  lines: readonly BillLine[];
  send: (() => Promise<A>) | null;
  tableLabel?: string;
}

/** Brings lines from the cart to a bill, once, and lets the kitchen know. */
export async function sendRound<A extends RoundAnswer & { line_ids: string[] }>(
  { entry, outletId, lines, send, tableLabel }: Round<A>,
  { printKitchenTicketOnline }: RoundOptions,
): Promise<Sent<A>> {
  const { clientEventId, ticket, kitchenPrintClientMode: printMode } = entry;
  const lineIds = lines.flatMap(({ local_id }) => local_id ?? []);
  await keepRecord({ entry, outletId, lineIds }).catch((error) => {
    console.warn('tabs: a round goes out without its record', error);
  });
  let sent: Sent<A>;
  try {
    sent = await raceOrEnqueue(entry, send, TAB_ACK_RACE_MS);
  } catch (error) {
    dropRecord(clientEventId);
    throw error;
  }
  // The caller first takes the lines out of the cart: without the record a restart would find them unsent.
  setTimeout(() => dropRecord(clientEventId));

  if (sent.kind === 'answered') {
    const { order_id: orderId, order_number: orderNumber, line_ids } = sent.answer;
    noteTaken({ entry, orderId, orderNumber, lineIds: line_ids });
  }
  if (ticket && printMode) {
    const about = { orderId: entry.localOrderId, clientCreatedAt: entry.enqueuedAt, tableLabel };
    const round = { clientEventId, kind: entry.kind, printMode, ticket, slip: slipOf(ticket, about) };
    const isNew = entry.kind === 'openTab' && printMode === 'cashier';
    if (sent.kind === 'queued')
      void printQueuedRound(
        round,
        sent,
        isNew ? answerForPaper(clientEventId, numberOnTicket(entry), sent) : undefined,
      );
    else if (printKitchenTicketOnline) printAnsweredRound(round, sent.answer);
  }
  return sent;
}
