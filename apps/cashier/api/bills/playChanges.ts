/*
 * Applies writes about play by time to the open bills as this till shows them. A handler opens a
 * bill or changes one by its local id, and the helpers answer with a new bill instead of altering
 * the one they get. Time lines carry the id of their write as `batch_id`; a bill that has this
 * batch already gets no second copy, so a write may be applied on top of a list that shows it.
 * Where a handler both opens and fills a bill, it opens it first.
 */
import { roundOfDishes } from '@meradin/domain/rental/bill/roundOfDishes';
import type { ActiveOrder, OrderLine } from '@meradin/wire/bills/orders';
import { paidAheadBy } from '../booking/paidAhead';
import type { AheadOnBill } from '../booking/writes';
import { resolveOrderId } from '../outbox/ids/serverIds';
import type { EntryOf } from '../outbox/queue/entry';
import type { QueuedTimeLine } from '../rental/writes';
import { peekCachedTables } from '../tables/tables';
import { type BillChanges, type BillWrite, emptyBill, type OpenBills, withAhead } from './openBills';
import { withRound } from './queuedRound';

/** What those who play by time do to the open bills. */
export const playChanges = {
  rentalStart: start,
  bookingArrive: start,
  rentalTicket(bills, entry) {
    const { clientEventId, localOrderId, player, label: customer_name, billAt, line } = entry;
    // A new player's bill goes by `bonClientEventId`, or by this write's id if there is none. For
    // a player who is known already, the id gets `:bill` at its end.
    const event = 'new' in player ? (player.new.bonClientEventId ?? clientEventId) : `${clientEventId}:bill`;
    if (billAt?.outletId === bills.outletId) {
      bills.open(localOrderId, event, (id) => billOfGuest(id, event, entry, { ...billAt, customer_name }));
    }
    if (line) bills.change(localOrderId, (tab) => withTime(tab, entry, [line], clientEventId));
  },
  rentalOvertime(bills, entry) {
    bills.change(entry.localOrderId, (tab) => withOvertime(tab, entry));
  },
  rentalEvent(bills, entry) {
    const { type, target_table_id } = entry.body;
    // An undo comes before the check for `localOrderId`, because it finds its lines by session
    // across all bills. A move needs the one bill that changes its table.
    if (type === 'undo') takeStartBack(bills, entry);
    if (type !== 'move' || !entry.localOrderId) return;
    const table_id = String(target_table_id);
    const table_code = tableCodeOf(bills.outletId, table_id);
    bills.change(entry.localOrderId, (tab) => ({ ...tab, table_id, table_code }));
  },
  bookingUnseat: takeStartBack,
  rentalStop(bills, entry) {
    if (entry.localOrderId) bills.change(entry.localOrderId, (tab) => withPlayedTime(tab, entry));
  },
} satisfies Partial<BillChanges>;

function start(
  bills: OpenBills,
  entry: EntryOf<'rentalStart' | 'bookingArrive'>,
  { orderId }: BillWrite,
): void {
  const { outletId, tableId, clientEventId, localOrderId, ticket, players = [], dishes } = entry;
  if (outletId !== bills.outletId) return;
  if (entry.billMode === 'new') {
    const { billClientEventId: event = clientEventId, body } = entry;
    const guest = { customer_id: body.member_customer_id, customer_name: body.guest_name ?? undefined };
    const make = (id: string) => ({
      ...billOfGuest(id, event, entry, { outletId, tableId, ...guest }),
      ...('ahead' in entry && withAhead(entry.ahead)),
    });
    bills.open(localOrderId, event, make, orderId);
  } else if ('ahead' in entry) {
    bills.change(localOrderId, (tab) => withBroughtAlong(tab, entry.ahead));
  }
  if (dishes) {
    // The dishes are a batch of their own, with an id derived from that of the start. Under the
    // plain `clientEventId` they would share a batch with the time line below, and `withTime`
    // would take that line for one already there.
    const round = { ...entry, clientEventId: roundOfDishes(clientEventId), lines: dishes };
    bills.change(localOrderId, (tab) => withRound(tab, round));
  }
  const line = ticket?.line;
  if (!line) return;
  bills.change(localOrderId, (tab) => withTime(tab, entry, [line], clientEventId));
  // Each player gets a bill of their own with the same ticket line. The place in the list keeps
  // their ids apart: a start `s` with two players gives `s:0` and `s:1`, while the bill of the
  // start itself has the line under `s`. Without a ticket line none of these bills is opened.
  players.forEach(({ localOrderId: own, label }, at) => {
    const event = `${clientEventId}:${at}`;
    const guest = { outletId, tableId, customer_name: String(label ?? '') };
    bills.open(own, event, (id) => billOfGuest(id, event, entry, guest));
    bills.change(own, (tab) => withTime(tab, entry, [line], event));
  });
}

const tableCodeOf = (outletId: string, tableId: string | undefined) =>
  peekCachedTables(outletId)?.find(({ id }) => id === tableId)?.code;

/** A bill that was made for guests who play, on which nothing stands yet. */
const billOfGuest = (
  id: string,
  event: string,
  entry: Played,
  {
    outletId,
    tableId,
    customer_id = null,
    customer_name,
  }: {
    outletId: string;
    tableId?: string | undefined;
    customer_id?: string | null | undefined;
    customer_name: string | undefined;
  },
): ActiveOrder => ({
  ...emptyBill(id, outletId, event, entry),
  order_number: '',
  vertical: 'fnb',
  fulfillment_type: 'dine_in',
  table_id: tableId ?? null,
  table_code: tableCodeOf(outletId, tableId),
  guest_count: null,
  customer_id,
  customer_name,
  lines: [],
});

/** Guests who have ordered before they play bring what they have paid ahead to that bill. */
function withBroughtAlong(tab: ActiveOrder, ahead: readonly AheadOnBill[] = []): ActiveOrder {
  const { payments = [], open_debt_amount = 0 } = tab.paid_ahead ?? {};
  // One payment marked `before_bill` is enough to leave the bill alone, or the same money would
  // count twice. Otherwise the sums add up: 20,000 paid to date and 50,000 brought along show as
  // 70,000.
  if (ahead.length === 0 || payments.some(({ before_bill }) => before_bill)) return tab;
  const { paid_to_date_minor, paid_ahead } = paidAheadBy(ahead);
  return {
    ...tab,
    status: 'partial_paid',
    paid_to_date_minor: tab.paid_to_date_minor + paid_to_date_minor,
    paid_ahead: { open_debt_amount, payments: [...paid_ahead.payments, ...payments] },
  };
}

/** Whoever was to play leaves neither time nor an empty bill behind, as if guests still sat there. */
function takeStartBack(
  bills: OpenBills,
  { sessionId, madeBills = [] }: Pick<EntryOf<'rentalEvent'>, 'madeBills'> & { sessionId?: string },
): void {
  if (!sessionId) return;
  // The start is looked up among the writes by its session, since the batch id of its dishes has
  // to be derived from its id in the same way as when they were put on.
  const start = bills.writes.find(({ entry }) => 'dishes' in entry && entry.sessionId === sessionId);
  const dishes = start && roundOfDishes(start.entry.clientEventId);
  bills.changeAll((tab) => {
    const lines = tab.lines.filter(
      ({ rental_session_id, batch_id }) => rental_session_id !== sessionId && batch_id !== dishes,
    );
    const isMadeForIt = tab.client_event_id !== undefined && madeBills.includes(tab.client_event_id);
    const hasOthers = lines.some(({ kitchen_state }) => kitchen_state !== 'cancelled');
    // The bill goes only if this start made it, nothing but cancelled lines is left and no money
    // is on it. With 10,000 paid to date it stays, just without the time and the dishes.
    if (isMadeForIt && !hasOthers && tab.paid_to_date_minor === 0) return null;
    return lines.length < tab.lines.length ? { ...tab, lines } : tab;
  });
}

type Played = EntryOf<'rentalStart' | 'bookingArrive' | 'rentalStop' | 'rentalTicket' | 'rentalOvertime'>;

/** `event` is what the server knows the lines by. */
function withTime(
  tab: ActiveOrder,
  { clientCreatedAt, enqueuedAt, sessionId }: Played,
  timeLines: readonly QueuedTimeLine[],
  event: string,
): ActiveOrder {
  if (tab.lines.some(({ batch_id }) => batch_id === event)) return tab;
  const lines = timeLines.map(
    (line, at): OrderLine => ({
      ...line,
      id: '',
      local_id: `${event}:${at}`,
      item_id: '',
      item_variant_id: null,
      quantity: '1',
      line_subtotal: line.unit_price,
      line_total: line.unit_price,
      modifiers: [],
      kitchen_state: 'served',
      batch_id: event,
      batch_sent_at: clientCreatedAt ?? enqueuedAt,
      line_kind: line.line_kind ?? 'time',
      rental_session_id: sessionId,
      tax_code_fixed: 'PAJAK_HIBURAN',
      parent_order_item_id: null,
    }),
  );
  // Both fields spoke of the bill without these lines, so they are reset, as `withRound` does for
  // dishes.
  return { ...tab, paid_in_full: false, bill_check_total_minor: null, lines: [...tab.lines, ...lines] };
}

function withPlayedTime(tab: ActiveOrder, entry: EntryOf<'rentalStop'>): ActiveOrder {
  const { clientEventId, sessionId, timeLines = [] } = entry;
  // Another till may have stopped them in the same second.
  const isBilled = tab.lines.some(
    (line) =>
      line.line_kind === 'time' && line.rental_session_id === sessionId && line.kitchen_state !== 'cancelled',
  );
  // The check in `withTime` can't catch this case: the stop of another till has another id, so its
  // line is in another batch. That is why the session decides here, and cancelled time doesn't
  // count.
  return isBilled ? tab : withTime(tab, entry, timeLines, clientEventId);
}

/** What a player has played past their tickets, in place of what stood there. */
function withOvertime(tab: ActiveOrder, entry: EntryOf<'rentalOvertime'>): ActiveOrder {
  const { clientEventId, playerId, line } = entry;
  if (tab.lines.some(({ batch_id }) => batch_id === clientEventId)) return tab;
  // A newer write replaces the overtime of this player instead of adding to it: where 30 minutes
  // stand and 45 come, only the line with 45 remains. Without a `line` the old one goes and none
  // follows. Other players on the same bill keep theirs.
  const others = tab.lines.filter((other) => !isOvertimeOf(other, playerId));
  return withTime({ ...tab, lines: others }, entry, line ? [line] : [], clientEventId);
}

/**
 * Both ids are resolved first, as one may still be the till's own while the other is the server's.
 */
export const isOvertimeOf = ({ rental_detail: detail }: OrderLine, playerId: string): boolean =>
  detail?.['overtimeMinutes'] !== undefined &&
  resolveOrderId(String(detail['playerId'])) === resolveOrderId(playerId);
