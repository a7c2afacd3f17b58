import { tableTitle } from '@meradin/domain/text/tableTitle';
import type { GuestRound, TakenTickets } from '@meradin/wire/guests/guestRounds';
import { takeGuestTickets } from '../api/guests/guestRounds';
import { isTransient } from '../api/http/errors';
import { deleteSync, getStringSync, setStringSync } from '../api/storage/fastStorage';
import { GUEST_TICKETS_KEY } from '../api/storage/keys';
import { printOwedRound } from '../kitchen/printOwedRound';
import { getPrintState, setPrintState } from '../kitchen/printStates';
import { secureUuidV4 } from '../platform/random';
import { shouldAutoPrintNewOrder } from '../printer/autoPrint';
import { canPrintKitchenTickets } from '../printer/kitchenConnected';

let running: Promise<void> | null = null;

/**
 * Prints what guests ordered by themselves, if no other till does. The server gives each ticket to one till. Where its
 * answer gets lost, this one asks again with the same event, also after a restart.
 */
export function printGuestTickets(outletId: string, rounds: readonly GuestRound[]): Promise<void> {
  const isWanted = rounds.some(({ needs_ticket }) => needs_ticket) || getStringSync(GUEST_TICKETS_KEY);
  if (!isWanted || !canPrintKitchenTickets() || !shouldAutoPrintNewOrder(true)) return Promise.resolve();
  running ??= takeAndPrint(outletId).finally(() => {
    running = null;
  });
  return running;
}

async function takeAndPrint(outletId: string): Promise<void> {
  const event = getStringSync(GUEST_TICKETS_KEY) || secureUuidV4();
  setStringSync(GUEST_TICKETS_KEY, event);
  let tickets: TakenTickets['tickets'];
  try {
    tickets = await takeGuestTickets(event, outletId);
  } catch (error) {
    // What was refused has given nothing away.
    if (!isTransient(error)) deleteSync(GUEST_TICKETS_KEY);
    throw error;
  }
  const fresh: typeof tickets = [];
  for (const ticket of tickets) {
    if (await getPrintState(ticket.id)) continue;
    await setPrintState(ticket.id, { state: 'pending', liveAttemptEnded: true, ticket: owedOf(ticket) });
    fresh.push(ticket);
  }
  // All of them are owed by now, and the print states outlive the program.
  deleteSync(GUEST_TICKETS_KEY);
  for (const { id, order_id: orderId, ordered_at: clientCreatedAt, ...ticket } of fresh) {
    const { table_code: tableCode, order_number: orderNumber, lines } = ticket;
    await printOwedRound(
      id,
      { lines, tableCode, orderNumber },
      { orderId, clientCreatedAt },
      { offline: false },
    );
  }
}

const owedOf = ({
  order_id,
  order_number,
  table_code,
  ordered_at,
  lines,
}: TakenTickets['tickets'][number]) => ({
  orderId: order_id,
  orderNumber: order_number,
  tableCode: table_code,
  tableLabel: tableTitle(table_code, 'MEJA'),
  clientCreatedAt: ordered_at,
  offline: false,
  lines,
});
