/*
 * Lays the till's queued writes over the server's list of open bills, so that a cashier sees at
 * once what was done here. Writes are applied in order, and each kind is looked up in a table of
 * handlers that open, change or end bills in one shared working set. Helpers below the table build
 * new tab objects instead of altering the old ones. Some writes may be on the listed bill already,
 * so deposits and cancels look for their event id first and then leave the tab as it is.
 */
import { kitchenRank } from '@meradin/domain/bill/kitchenRank';
import type { Delivery, KitchenState } from '@meradin/wire/bills/bills';
import type { ActiveOrder, OrderLine } from '@meradin/wire/bills/orders';
import type { Reductions } from '@meradin/wire/bills/reductions';
import type { EntryOf, OutboxEntry } from '../outbox/queue/entry';
import { tendersOf } from '../outbox/queue/tendersOf';
import { tenderOfQueued } from '../payment/queuedTender';
import { arrivedBeside } from './arrivedByCode';
import { takeUnits } from './divideLine';
import { findSentLine } from './lineCancel';
import { withAbsorbed } from './mergedTab';
import {
  type BillChanges,
  type BillWrite,
  emptyBill,
  type OpenBills,
  openBills,
  withAhead,
} from './openBills';
import { playChanges } from './playChanges';
import { linesOf, withRound } from './queuedRound';
import { withGuestPaid } from './tabsSplit';
import type { ShownReductions } from './writes';

/** An open bill as this till sees it: with what it has done and the server's list doesn't show yet. */
export type ActiveTab = ActiveOrder;

/**
 * Three kinds of entry end in the same cancel path; they differ in how they name the line and in
 * whether they carry a quantity.
 */
type LineCancelEntry = EntryOf<'kitchenState' | 'cancelSentLine' | 'splitCancel'>;

/**
 * Keyed by entry kind. The handlers from playChanges are spread first, so one of the same name
 * below would replace its counterpart.
 */
const changes = {
  ...playChanges,
  openTab(bills, entry, write) {
    // What is to be fetched some day is no open bill.
    if (entry.body.outlet_id !== bills.outletId || entry.body.titipan) return;
    // The tab is built in a callback because its id is handed in by the working set, which also
    // gets the order id known for this write.
    bills.open(entry.localOrderId, entry.clientEventId, (id) => openedTab(entry, id, write), write.orderId);
  },
  addLines(bills, entry, write) {
    bills.change(entry.localOrderId, (tab) => withRound(tab, entry, write));
  },
  // Without a split the whole bill is paid and leaves the list. With one, the parent bill stays
  // open and takes note of what this guest paid.
  closeAndPay(bills, { localOrderId, body }) {
    const { split, grand_total } = body;
    if (!split) bills.end(localOrderId);
    else bills.change(split.parent_id, (tab) => withGuestPaid(tab, split, grand_total, tendersOf(body)));
  },
  // The source is looked up before it is ended, because the target takes over what is on it. If it
  // isn't found, the target stays unchanged.
  orderAbsorb(bills, { sourceOrderId, targetOrderId }) {
    const source = bills.find(sourceOrderId);
    if (source) bills.change(targetOrderId, (tab) => withAbsorbed(tab, source));
    bills.end(sourceOrderId);
  },
  voidOrder: (bills, { orderId }) => bills.end(orderId),
  // Touches held lines and no others: one that is already further along must not fall back to
  // pending.
  fireCourse(bills, { localOrderId }) {
    bills.change(localOrderId, (tab) => ({
      ...tab,
      lines: tab.lines.map((line) =>
        line.kitchen_state === 'held' ? { ...line, kitchen_state: 'pending' } : line,
      ),
    }));
  },
  // Without a new code, the old one is kept if the tab already stands at that table; otherwise it
  // is cleared, so that the bill doesn't show the code of the table it left.
  moveTable(bills, { localOrderId, newTableId, newTableCode }) {
    bills.change(localOrderId, (tab) => ({
      ...tab,
      table_id: newTableId,
      table_code: newTableCode ?? (tab.table_id === newTableId ? tab.table_code : undefined),
    }));
  },
  // Customer id and name are replaced even by nothing, while delivery and platform details stay as
  // they were unless the entry brings them.
  attachTabCustomer(bills, entry) {
    const { customerId, customerName, delivery, shownByPlatform } = entry;
    bills.change(entry.orderId, (tab) => ({
      ...tab,
      customer_id: customerId,
      customer_name: customerName ?? undefined,
      ...(delivery && deliveryOf(delivery)),
      ...(shownByPlatform && {
        platform_order_ref: shownByPlatform.platform_order_ref,
        platform_app_total_minor: shownByPlatform.platform_app_total_minor ?? undefined,
      }),
    }));
  },
  setTabGuestCount(bills, { orderId, guestCount: guest_count }) {
    bills.change(orderId, (tab) => ({ ...tab, guest_count }));
  },
  setTabReductions(bills, { orderId, body, shown }) {
    bills.change(orderId, (tab) => ({ ...tab, ...reducedBy(body, shown) }));
  },
  partialPayment(bills, entry) {
    bills.change(entry.orderId, (tab) => withDeposit(tab, entry));
  },
  // With an order id the entry goes down the cancel path. Without one the bill is unknown, so the
  // line is looked for on the open bills.
  kitchenState(bills, entry) {
    if (entry.orderId) cancelLine(bills, entry);
    else bills.changeAll((tab) => withMove(tab, entry));
  },
  splitCancel: cancelLine,
  cancelSentLine: cancelLine,
} satisfies Partial<BillChanges>;

type BillEntry = EntryOf<keyof typeof changes>;

/**
 * Reads the handler table itself, so a kind added there is recognised here without a second list.
 */
export const changesBills = (entry: OutboxEntry): entry is BillEntry => entry.kind in changes;

/**
 * The server's bills with the till's own writes on top, in their order. What the server shows already is recognised
 * by its event id, so a write may be applied for longer than needed.
 */
export function tabsWithWrites(
  listed: readonly ActiveTab[],
  writes: readonly BillWrite[],
  outletId: string,
): readonly ActiveTab[] {
  // The very same array goes back, so a caller comparing references sees no change.
  if (writes.length === 0) return listed;
  const bills = openBills(listed, writes, outletId);
  // Order matters: lines can be added to a tab opened on this till once its openTab has been
  // applied.
  for (const write of writes) {
    const { kind } = write.entry;
    try {
      // Kinds without a handler fall through the optional call. The cast is needed because the
      // compiler can't tie a looked-up kind to the type of its entry.
      (changes as Partial<BillChanges>)[kind]?.(bills, write.entry as never, write);
    } catch (error) {
      // Another version may have written it. It still goes to the server; the till must stay open.
      console.warn(`bills: a queued ${kind} can't be shown`, error);
    }
  }
  return bills.all();
}

/** All of it, so that nothing of an older one is left. */
const deliveryOf = (told: Delivery) => ({
  delivery_recipient: told.delivery_recipient,
  delivery_phone: told.delivery_phone,
  delivery_address: told.delivery_address,
  delivery_fee_minor: told.delivery_fee_minor,
});

/**
 * A missing discount writes 0 and undefined over the former one, so spreading this takes the
 * discount off. The tip is different: if it isn't told, the key is left out and the tab keeps its
 * tip.
 */
const reducedBy = ({ discount, tip_amount }: Reductions, shown: ShownReductions | undefined) => ({
  manual_discount_gross_minor: discount?.amount ?? 0,
  manual_discount_reason: discount?.reason,
  manual_discount_preset_id: discount?.preset_id,
  manual_discount_rule: discount?.rule,
  declared_promotions: shown?.declared_promotions,
  discount_approval: shown?.discount_approval,
  ...(tip_amount !== undefined && { tip_amount }),
});

/**
 * The empty bill comes first and the known fields go over it. The number given with the write wins
 * over the till's own.
 */
function openedTab(entry: EntryOf<'openTab'>, id: string, write: BillWrite): ActiveTab {
  const { body } = entry;
  return {
    ...emptyBill(id, body.outlet_id, entry.clientEventId, entry),
    order_number: write.orderNumber ?? entry.localOrderNumber,
    vertical: body.vertical ?? 'fnb',
    fulfillment_type: body.fulfillment_type,
    table_id: body.table_id ?? null,
    table_code: entry.tableCode,
    guest_count: body.guest_count ?? null,
    customer_id: body.customer_id ?? null,
    customer_name: body.customer_name,
    sales_platform: body.sales_platform,
    platform_order_ref: body.platform_order_ref,
    platform_app_total_minor: body.platform_app_total_minor,
    ...deliveryOf(body),
    ...withAhead(entry.ahead),
    ...(body.reductions && reducedBy(body.reductions, entry.shown)),
    lines: linesOf({ ...entry, lines: body.lines }, write),
  };
}

/**
 * The event id makes this repeatable: with 20000 paid, a deposit of 30000 gives 50000, and the
 * same entry applied again returns the tab untouched. The open debt grows by payments with the
 * method 'tab', not by others.
 */
function withDeposit(tab: ActiveTab, entry: EntryOf<'partialPayment'>): ActiveTab {
  const { deposit_event_ids: known = [], paid_to_date_minor, paid_ahead: ahead } = tab;
  if (known.includes(entry.clientEventId)) return tab;
  return {
    ...tab,
    status: 'partial_paid',
    paid_to_date_minor: paid_to_date_minor + entry.amountMinor,
    qris_arrived_minor: arrivedBeside(tab, [tenderOfQueued(entry)]),
    paid_ahead: {
      open_debt_amount:
        (ahead?.open_debt_amount ?? 0) + (entry.paymentMethod === 'tab' ? entry.amountMinor : 0),
      payments: [...(ahead?.payments ?? []), depositOf(entry)],
    },
    deposit_event_ids: [...known, entry.clientEventId],
  };
}

const depositOf = (entry: EntryOf<'partialPayment'>) => ({
  id: entry.clientEventId,
  method: entry.paymentMethod,
  amount: entry.amountMinor,
  refunded: 0,
  processed_at: entry.clientCreatedAt ?? entry.enqueuedAt,
});

/** The kitchen may be further already than this till has said. */
const effectiveKitchenState = (known: KitchenState, moved: string): KitchenState =>
  known !== 'cancelled' && kitchenRank(moved) > kitchenRank(known) ? (moved as KitchenState) : known;

/**
 * Tabs without the line come back as the same object, since this is run over bills that have
 * nothing to do with the move.
 */
function withMove(tab: ActiveTab, { orderItemId, state }: EntryOf<'kitchenState'>): ActiveTab {
  if (!tab.lines.some(({ id }) => id === orderItemId)) return tab;
  const lines = tab.lines.map((line) =>
    line.id === orderItemId
      ? { ...line, kitchen_state: effectiveKitchenState(line.kitchen_state, state) }
      : line,
  );
  return { ...tab, lines };
}

function cancelLine(bills: OpenBills, entry: LineCancelEntry): void {
  if (entry.orderId) bills.change(entry.orderId, (tab) => withCancel(tab, entry));
}

/** A cancelled line stays on the bill, and what belongs to it is cancelled too. */
function withCancel(tab: ActiveTab, entry: LineCancelEntry): ActiveTab {
  const { clientEventId } = entry;
  // Entries name the line by one of two id fields; if that is empty, the line is found by the
  // description the entry carries, if it has one.
  const id = 'orderItemId' in entry ? entry.orderItemId : entry.resolvedOrderItemId;
  const line = id
    ? tab.lines.find((each) => each.id === id)
    : 'line' in entry && findSentLine(tab.lines, entry.line);
  // A line whose local_id is this event id shows that the cancel is on the bill already; going on
  // would take the units off twice.
  if (!line || tab.lines.some(({ local_id }) => local_id === clientEventId)) return tab;
  // No quantity, zero, or at least as many as the line has means the whole line: 5 off a line of 3
  // cancels it in place, without a split.
  const wanted = 'cancelQty' in entry ? entry.cancelQty : undefined;
  // Another till may have taken some of them off before: never more than the line has.
  const units = wanted && wanted < Number(line.quantity) ? wanted : undefined;
  const lines = tab.lines.flatMap((each): OrderLine[] => {
    // Parts point to the server id of their dish, or to its local id while it has no other.
    const isPart =
      each.parent_order_item_id !== null && each.parent_order_item_id === (line.id || line.local_id);
    if (each !== line && !isPart) return [each];
    if (!units) return [{ ...each, kitchen_state: 'cancelled' }];
    // Parts shrink in proportion: taking 1 of 4 dishes takes 2 from a part with quantity 8.
    const some = (Number(each.quantity) * units) / Number(line.quantity);
    // The line's own id is added for parts, so that several pieces split off by one cancel don't
    // share a key.
    const [taken, rest] = takeUnits(each, some, isPart ? `${clientEventId} ${each.id}` : clientEventId);
    // Cancelled pieces of a part hang on the cancelled piece of the dish, not on the rest that is
    // still being made.
    const parent_order_item_id = isPart ? clientEventId : each.parent_order_item_id;
    return [rest, { ...taken, parent_order_item_id, kitchen_state: 'cancelled' }];
  });
  return { ...tab, bill_check_total_minor: null, lines };
}
