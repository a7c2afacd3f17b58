import { tableTitle } from '@meradin/domain/text/tableTitle';
import { localSaleId } from '../write/clientEventId';
import { decide } from './decide';
import type { EntryOf, OutboxEntry } from './queue/entry';
import { type AcknowledgedRound, type KitchenTicket, type RoundFallback, slots } from './slots';

type RoundEntry = EntryOf<'openTab' | 'addLines' | 'sale'>;

/** Whether the entry brings the kitchen something to cook. */
export function isKitchenRound(entry: OutboxEntry): entry is RoundEntry {
  if (entry.kind === 'sale') return entry.body.kitchen_print_client_mode !== undefined;
  return (entry.kind === 'openTab' || entry.kind === 'addLines') && entry.kitchenRound !== false;
}

export function ticketOf(entry: RoundEntry): KitchenTicket | undefined {
  if (entry.kind !== 'sale') return entry.ticket;
  const { lines = [], local_receipt_number, customer_name, fulfillment_type } = entry.body;
  return {
    lines,
    tableCode: entry.tableCode,
    orderNumber: local_receipt_number,
    customerName: customer_name,
    fulfillmentType: fulfillment_type,
  };
}

/** What becomes of the printing never changes what becomes of the entry. */
export function tellKitchen(entry: RoundEntry, owner: string | undefined, round: AcknowledgedRound) {
  if (!isKitchenRound(entry)) return;
  slots
    .onKitchenRoundAck(entry.clientEventId, owner, round)
    .catch((error) => console.warn('outbox: a kitchen round was not settled', error));
}

/** Prints a round that the till still owes to the kitchen; answers the order number on the slip. */
export const printOwedEntry = (entry: RoundEntry, ticket = ticketOf(entry)): Promise<string | null> =>
  slots.printOwedRound(entry.clientEventId, ticket, fallbackOf(entry), { offline: true });

/** The server may have got the round, and the kitchen its tickets, although no answer came. */
export const printDoubtfulEntry = (entry: RoundEntry): Promise<string | null> =>
  slots.printOwedRound(entry.clientEventId, ticketOf(entry), fallbackOf(entry), {
    offline: true,
    maybePrinted: true,
  });

function fallbackOf(entry: RoundEntry): RoundFallback {
  const { clientCreatedAt } = entry;
  if (entry.kind === 'sale') {
    const fallbackTableLabel = slots.tableLabelFromBody(entry.body);
    return { orderId: localSaleId(entry.clientEventId), fallbackTableLabel, clientCreatedAt };
  }
  const { localOrderId: orderId } = entry;
  if (entry.kind === 'addLines') return { orderId, fallbackLines: entry.lines, clientCreatedAt };
  const { localOrderNumber, tableCode, body } = entry;
  return {
    orderId,
    fallbackOrderNumber: localOrderNumber,
    fallbackTableLabel: tableCode ? tableTitle(tableCode, 'MEJA') : slots.tableLabelFromBody(body),
    fallbackLines: body.lines,
    clientCreatedAt,
  };
}

/** The server will never pass a refused round on to the kitchen, so the till prints it if it hasn't yet. */
export async function printQuarantinedRound(entry: OutboxEntry): Promise<string | null> {
  if (!isKitchenRound(entry)) return null;
  try {
    const state = (await slots.getPrintState(entry.clientEventId))?.state;
    return decide({ kind: 'quarantined', state }) === 'print' ? await printOwedEntry(entry) : null;
  } catch (error) {
    console.warn('outbox: a refused round was not printed', error);
    return null;
  }
}
