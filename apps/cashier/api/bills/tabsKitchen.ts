import { tableTitle } from '@meradin/domain/text/tableTitle';
import { decide } from '../outbox/decide';
import type { EntryOf } from '../outbox/queue/entry';
import { type KitchenTicket, type RoundToPrint, slots } from '../outbox/slots';
import type { QueuedWrite } from '../write/raceOrEnqueue';

export interface RoundAnswer {
  order_id?: string;
  order_number?: string;
  kitchen_print_owner?: string;
}

export interface KitchenRound {
  clientEventId: string;
  kind: EntryOf<'openTab' | 'addLines' | 'sale'>['kind'];
  printMode: 'cashier' | 'kitchen_device';
  ticket: KitchenTicket;
  slip: RoundToPrint;
}

export const slipOf = (
  ticket: KitchenTicket,
  about: { orderId: string; clientCreatedAt: string; tableLabel?: string },
): RoundToPrint => ({
  localOrderId: about.orderId,
  localOrderNumber: ticket.orderNumber ?? '—',
  tableLabel: ticket.tableCode ? tableTitle(ticket.tableCode, 'MEJA') : (about.tableLabel ?? '—'),
  lines: ticket.lines,
  clientCreatedAt: about.clientCreatedAt,
  customerName: ticket.customerName,
  fulfillmentType: ticket.fulfillmentType,
});

/** The server has it: it says whether the kitchen's own display prints. */
export function printAnsweredRound({ slip }: KitchenRound, answer: RoundAnswer): void {
  const decision = decide({ kind: 'online_win', owner: answer.kitchen_print_owner });
  if (decision === 'print') print(numbered(slip, answer), false);
}

/** It waits in the queue, and the kitchen must not, but for the number that other paper of this bill gets, too. */
export async function printQueuedRound(
  round: KitchenRound,
  { why, late }: QueuedWrite<RoundAnswer>,
  forPaper?: Promise<RoundAnswer | null>,
): Promise<void> {
  const { slip, printMode } = round;
  if (decide({ kind: 'lost_race', cachedMode: printMode }) === 'mark_pending')
    leaveToDisplay(round, why, late, forPaper);
  else if (late && forPaper) await printNumbered(round, forPaper);
  else print(slip, why === 'offline');
}

/** Its ticket is owed while it waits for the number: should the program end meanwhile, the next start prints it. */
async function printNumbered(
  { clientEventId, ticket, slip }: KitchenRound,
  forPaper: Promise<RoundAnswer | null>,
): Promise<void> {
  const { localOrderId: orderId, tableLabel, clientCreatedAt } = slip;
  if (slots.roundPrinting(clientEventId).kitchen_till_prints) {
    const owed = { ...ticket, orderId, tableLabel, clientCreatedAt, offline: false };
    await slots.setPrintState(clientEventId, { state: 'printing', ticket: owed }).catch(warn);
  }
  await slots.printRound(numbered(slip, (await forPaper) ?? {}), { offline: false }).catch(warn);
  await slots.deletePrintStates([clientEventId]).catch(warn);
}

/** Either the display has got the round or this till owes it: the server's answer tells, whenever it comes. */
function leaveToDisplay(
  { clientEventId, ticket, slip }: KitchenRound,
  why: QueuedWrite<unknown>['why'],
  late: Promise<RoundAnswer> | null,
  forPaper: Promise<RoundAnswer | null> | undefined,
): void {
  if (why === 'offline') {
    const fallback = { orderId: slip.localOrderId, fallbackTableLabel: slip.tableLabel };
    slots
      .printOwedRound(
        clientEventId,
        ticket,
        { ...fallback, clientCreatedAt: slip.clientCreatedAt },
        { offline: true },
      )
      .catch(warn);
    return;
  }
  slots.setPrintState(clientEventId, { state: 'pending', liveAttemptEnded: !late }).catch(warn);
  late
    ?.then(
      async (answer) => {
        const { order_id: localOrderId = slip.localOrderId } = answer;
        // The guest's receipt may have gone out with another one.
        const { order_number: orderNumber } = (forPaper ? await forPaper : answer) ?? {};
        return slots.onKitchenRoundAck(clientEventId, answer.kitchen_print_owner, {
          localOrderId,
          orderNumber,
          lines: ticket.lines,
          ticket: orderNumber ? { ...ticket, orderNumber } : ticket,
        });
      },
      () => slots.setPrintState(clientEventId, { liveAttemptEnded: true }),
    )
    .catch(warn);
}

const numbered = (slip: RoundToPrint, { order_id, order_number }: RoundAnswer): RoundToPrint =>
  order_number
    ? { ...slip, localOrderId: order_id ?? slip.localOrderId, localOrderNumber: order_number }
    : slip;

const print = (slip: RoundToPrint, offline: boolean) => {
  slots.printRound(slip, { offline }).catch(warn);
};
const warn = (error: unknown) => console.warn('tabs: a kitchen round was not printed', error);
