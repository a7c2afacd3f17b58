import { offlineOrderNumber } from '../../device/offlineOrderNumber';
import { newLocalOrderId } from '../../write/clientEventId';
import { isOrderNotOpenMessage } from '../orderNotOpen';
import { admitted } from '../queue/admission';
import type { EntryOf, OutboxEntry } from '../queue/entry';
import { editLists } from '../queue/lists';
import { betweenDrains } from '../running';

/** Guests have ordered more, while another till took their payment and closed the bill. */
export const isLateRound = (entry: OutboxEntry): entry is EntryOf<'addLines'> =>
  entry.kind === 'addLines' && isOrderNotOpenMessage(entry.lastError ?? '');

/**
 * Gives such a round a bill of its own at the same table, where the guests can pay it. It keeps its event id, by which
 * the kitchen knows whether it has had the round. Answers whether the round was still there.
 */
export async function billLateRound(round: EntryOf<'addLines'>, outletId: string): Promise<boolean> {
  const localOrderNumber = await offlineOrderNumber();
  return betweenDrains(() => {
    let isBilled = false;
    editLists((lists) => {
      const late = lists.quarantine.find(
        (entry) => isLateRound(entry) && entry.clientEventId === round.clientEventId,
      );
      if (!late) return lists;
      isBilled = true;
      return {
        queue: [...lists.queue, admitted(newBillOf(round, outletId, localOrderNumber), lists)],
        quarantine: lists.quarantine.filter((entry) => entry !== late),
      };
    });
    return isBilled;
  });
}

function newBillOf(round: EntryOf<'addLines'>, outletId: string, localOrderNumber: string) {
  const { lines, billName, ticket, lastError: _error, parkedAt: _time, localOrderId: _paid, ...kept } = round;
  const tableId = billName?.tableId;
  const body = {
    client_event_id: round.clientEventId,
    client_created_at: round.clientCreatedAt,
    outlet_id: outletId,
    fulfillment_type: tableId ? 'dine_in' : (ticket?.fulfillmentType ?? 'takeaway'),
    table_id: tableId ?? null,
    customer_name: ticket?.customerName,
    lines,
  };
  return {
    ...kept,
    kind: 'openTab' as const,
    body,
    localOrderId: newLocalOrderId(),
    localOrderNumber,
    tableCode: billName?.tableCode,
    ...(ticket && { ticket: { ...ticket, orderNumber: localOrderNumber } }),
  };
}
