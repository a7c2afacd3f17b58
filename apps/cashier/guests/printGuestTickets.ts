import { tableTitle } from '@meradin/domain/text/tableTitle';
import type { GuestRound, TakenTickets } from '@meradin/wire/guests/guestRounds';
import { takeGuestTickets } from '../api/guests/guestRounds';
import { isTransient } from '../api/http/errors';
import { deleteSync, getStringSync, setStringSync } from '../api/storage/fastStorage';
import { GUEST_TICKETS_KEY } from '../api/storage/keys';
import { customerNameTicketFields } from '../kitchen/printKitchenRound';
import { printOwedRound } from '../kitchen/printOwedRound';
import { getPrintState, setPrintState } from '../kitchen/printStates';
import { tableLabelFromBody } from '../kitchen/tableLabel';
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
  for (const ticket of fresh) {
    const { tableCode, tableLabel, orderNumber, lines, orderId, clientCreatedAt, ...guest } = owedOf(ticket);
    await printOwedRound(
      ticket.id,
      { lines, tableCode, orderNumber, ...guest },
      { orderId, clientCreatedAt, fallbackTableLabel: tableLabel },
      { offline: false },
    );
  }
}

const owedOf = (ticket: TakenTickets['tickets'][number]) => ({
  orderId: ticket.order_id,
  orderNumber: ticket.order_number,
  tableCode: ticket.table_code,
  tableLabel: ticket.table_code
    ? tableTitle(ticket.table_code, 'MEJA')
    : tableLabelFromBody({ fulfillment_type: 'takeaway' }),
  clientCreatedAt: ticket.ordered_at,
  offline: false,
  lines: ticket.lines,
  ...customerNameTicketFields(ticket.customer_name, 'takeaway'),
});
