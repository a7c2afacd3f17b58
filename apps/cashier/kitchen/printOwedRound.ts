import { STALE_PAPER_MS } from '@meradin/domain/kitchen/lateness';
import { stationKey } from '@meradin/domain/kitchen/station';
import { tableTitle } from '@meradin/domain/text/tableTitle';
import { clockNow, dateNow } from '../api/http/serverClock';
import { tellRoundPrinted } from '../api/kitchen/kitchenPrints';
import { decide } from '../api/outbox/decide';
import type { AcknowledgedRound, KitchenTicket, OwedTicket, RoundFallback } from '../api/outbox/slots';
import { mayBeOnPaper } from '../printer/mayBeOnPaper';
import { cancelJob, getPrintJobs } from '../printer/queue';
import { kitchenCatalog } from './kitchenCatalog';
import { customerNameTicketFields, printKitchenRound } from './printKitchenRound';
import { getPrintState, isPrintedHere, setPrintState } from './printStates';
import { isCookedAmong, type KitchenLineBody, projectKitchenLines } from './projectKitchenLines';

/**
 * Prints a round that this till owes to the kitchen. What fails stays owed, and the next try prints only the stations
 * that have no ticket yet. Answers the order number on the slips.
 */
export async function printOwedRound(
  clientEventId: string,
  ticket: KitchenTicket | undefined,
  fallback: RoundFallback,
  { offline, maybePrinted = ticket?.maybePrinted }: { offline: boolean; maybePrinted?: boolean },
): Promise<string> {
  const tableCode = ticket?.tableCode?.trim();
  const lines = (ticket?.lines ?? fallback.fallbackLines ?? []) as KitchenLineBody[];
  const orderNumber = ticket?.orderNumber?.trim() || fallback.fallbackOrderNumber?.trim() || '—';
  const { clientCreatedAt = dateNow().toISOString() } = fallback;
  // Its dish was called out, or is eaten.
  const isStale = clockNow() - Date.parse(clientCreatedAt) > STALE_PAPER_MS;
  const owed: OwedTicket = {
    orderId: fallback.orderId,
    orderNumber,
    tableCode,
    tableLabel: tableCode ? tableTitle(tableCode, 'MEJA') : fallback.fallbackTableLabel || '—',
    lines,
    clientCreatedAt,
    offline,
    ...((maybePrinted || isStale) && { maybePrinted: true }),
    ...customerNameTicketFields(ticket?.customerName, ticket?.fulfillmentType),
  };
  const orderKey = orderKeyOf(clientEventId);
  // Tickets of the last try that still wait for their printer would come out beside the new ones.
  cancelTickets(clientEventId);

  await setPrintState(clientEventId, { state: 'printing', ticket: owed });
  const remember = (change: Parameters<typeof setPrintState>[1]) =>
    void setPrintState(clientEventId, change).catch((error) => {
      console.warn('kitchen: what was printed was not stored', error);
    });
  const isCooked = isCookedAmong(lines);
  const printed = new Set<string>();
  let stations: string[] | undefined;
  await printKitchenRound(
    { ...owed, localOrderId: owed.orderId, localOrderNumber: orderNumber },
    {
      ignoreAutoPrintToggle: true,
      // The print state outlives the queue: after a restart, only one of them may print the round.
      job: { orderKey, volatile: true, ...(isStale && { asks: 'printer.error.oldTicket' }) },
      onSlipSettled: (station, isPrinted) => {
        if (isPrinted) printed.add(stationKey(station));
        else printed.delete(stationKey(station));
        stations ??= stationsOf(lines);
        const isLeft = (line: KitchenLineBody, at: number) =>
          line.hold_for_later || (isCooked(line) && !printed.has(stations![at]!));
        const cooked = lines.filter(isLeft);
        // Its parts are named after it.
        const isOfPackage = ({ local_id }: KitchenLineBody) =>
          cooked.some(({ parent_local_id }) => parent_local_id && parent_local_id === local_id);
        const left = lines.filter((line) => cooked.includes(line) || isOfPackage(line));
        // Also when a person prints a failed ticket again, long after the round has failed.
        if (cooked.every((line) => line.hold_for_later)) remember({ state: 'printed' });
        else remember({ ticket: { ...owed, lines: left } });
      },
      onRoundFailed: (reason) => {
        if (reason === 'no_job') remember({ state: 'printed' });
        else if (reason === 'cancelled') remember({ state: 'none' });
        // Else the failed ticket waits in the queue for a person, who sees what is on paper.
        else if (!mayBeOnPaper(reason)) remember({ state: 'pending' });
      },
    },
  );
  return orderNumber;
}

const orderKeyOf = (clientEventId: string) => `round:${clientEventId}`;

function cancelTickets(clientEventId: string): void {
  const orderKey = orderKeyOf(clientEventId);
  for (const job of getPrintJobs()) if (job.orderKey === orderKey) cancelJob(job.id);
}

function stationsOf(lines: readonly KitchenLineBody[]): string[] {
  const catalog = kitchenCatalog();
  return lines.map((line) => {
    const [projected] = projectKitchenLines([{ ...line, hold_for_later: false }], catalog, 'ID');
    return stationKey(projected?.station);
  });
}

/** The server has a round: its answer settles whether this till owes it. Never rejects. */
export async function onKitchenRoundAck(
  clientEventId: string,
  owner: string | undefined,
  { localOrderId, orderNumber, lines, ticket }: AcknowledgedRound,
): Promise<void> {
  try {
    const { state, ticket: printed } = (await getPrintState(clientEventId)) ?? {};
    // The server had it before the till gave up waiting and printed it: its device must not print it once more.
    if (owner === 'kitchen' && isPrintedHere(state))
      await tellRoundPrinted(clientEventId, printed?.orderNumber);
    else if (owner === 'kitchen') cancelTickets(clientEventId);
    if (state !== 'pending') return;
    if (decide({ kind: 'ack_of_pending', owner }) === 'mark_none') {
      await setPrintState(clientEventId, { state: 'none' });
      return;
    }
    const fallback = { orderId: localOrderId, fallbackOrderNumber: orderNumber, fallbackLines: lines };
    await printOwedRound(clientEventId, ticket, fallback, { offline: false });
  } catch (error) {
    console.warn('kitchen: a round was not settled', error);
  }
}
