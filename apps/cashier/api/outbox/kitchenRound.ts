import { tableTitle } from '@meradin/domain';
import type { EntryOf, OutboxEntry } from './entry';
import { type AcknowledgedRound, type RoundFallback, slots } from './slots';

type RoundEntry = EntryOf<'openTab' | 'addLines'>;

/** Whether the entry brings the kitchen something to cook. */
export const isKitchenRound = (entry: OutboxEntry): entry is RoundEntry =>
  (entry.kind === 'openTab' || entry.kind === 'addLines') && entry.kitchenRound !== false;

/** Lets the server decide who prints the round. */
export const kitchenPrintFields = (entry: RoundEntry) =>
  isKitchenRound(entry) ? { kitchen_print_client_mode: entry.kitchenPrintClientMode ?? 'cashier' } : {};

/** What becomes of the printing never changes what becomes of the entry. */
export function tellKitchen(entry: RoundEntry, owner: string | undefined, round: AcknowledgedRound) {
  if (!isKitchenRound(entry)) return;
  slots
    .onKitchenRoundAck(entry.clientEventId, owner, round)
    .catch((error) => console.warn('outbox: a kitchen round was not settled', error));
}

/** Prints a round that the till still owes to the kitchen; answers the order number on the slip. */
export const printOwedEntry = (entry: RoundEntry, ticket = entry.ticket): Promise<string | null> =>
  slots.printOwedRound(entry.clientEventId, ticket, fallbackOf(entry), { offline: true });

function fallbackOf(entry: RoundEntry): RoundFallback {
  const { localOrderId: orderId, clientCreatedAt } = entry;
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
    return state === 'pending' || state === 'printing' ? await printOwedEntry(entry) : null;
  } catch (error) {
    console.warn('outbox: a refused round was not printed', error);
    return null;
  }
}
