import { kitchenRank } from '@meradin/domain/bill/kitchenRank';
import { lineGrossMinor } from '@meradin/domain/money/lineTotals';
import { roundOfDishes } from '@meradin/domain/rental/bill/roundOfDishes';
import type { BillLine, Delivery, KitchenState } from '@meradin/wire/bills/bills';
import { orderedLine } from '@meradin/wire/bills/orderedLine';
import type { ActiveOrder, OrderLine } from '@meradin/wire/bills/orders';
import type { Reductions } from '@meradin/wire/bills/reductions';
import { paidAheadBy } from '../booking/paidAhead';
import type { AheadOnBill } from '../booking/writes';
import { resolveOrderId } from '../outbox/ids/serverIds';
import type { EntryOf, OutboxEntry } from '../outbox/queue/entry';
import { tendersOf } from '../outbox/queue/tendersOf';
import { tenderOfQueued } from '../payment/queuedTender';
import type { QueuedTimeLine } from '../rental/writes';
import { peekCachedTables } from '../tables/tables';
import { arrivedBeside } from './arrivedByCode';
import { takeUnits } from './divideLine';
import { findSentLine } from './lineCancel';
import { withAbsorbed } from './mergedTab';
import { withGuestPaid } from './tabsSplit';
import type { ShownReductions } from './writes';

/** An open bill as this till sees it: with what it has done and the server's list doesn't show yet. */
export type ActiveTab = ActiveOrder;

/** A write of this till, with what the server has answered to it. */
export interface BillWrite {
  entry: OutboxEntry;
  orderId?: string;
  orderNumber?: string;
  lineIds?: readonly string[];
}

type LineCancelEntry = EntryOf<'kitchenState' | 'cancelSentLine' | 'splitCancel'>;

const CHANGES_BILLS = [
  'openTab',
  'addLines',
  'closeAndPay',
  'fireCourse',
  'moveTable',
  'orderAbsorb',
  'attachTabCustomer',
  'setTabGuestCount',
  'setTabReductions',
  'partialPayment',
  'kitchenState',
  'cancelSentLine',
  'splitCancel',
  'voidOrder',
  'rentalStart',
  'bookingArrive',
  'bookingUnseat',
  'rentalEvent',
  'rentalStop',
  'rentalTicket',
  'rentalOvertime',
] as const satisfies OutboxEntry['kind'][];

/** `tabsWithWrites` says what each does, and doesn't compile without one of them. */
type BillEntry = EntryOf<(typeof CHANGES_BILLS)[number]>;

export const changesBills = (entry: OutboxEntry): entry is BillEntry =>
  (CHANGES_BILLS as readonly string[]).includes(entry.kind);

/**
 * The server's bills with the till's own writes on top, in their order. What the server shows already is recognised
 * by its event id, so a write may be applied for longer than needed.
 */
export function tabsWithWrites(
  listed: readonly ActiveTab[],
  writes: readonly BillWrite[],
  outletId: string,
): readonly ActiveTab[] {
  if (writes.length === 0) return listed;
  const tabs = new Map(listed.map((tab) => [tab.id, tab]));
  /** Bills that the server lists under its own id, while later writes may still name the local one. */
  const listedAs = new Map<string, string>();
  const idOf = (id: string) => listedAs.get(id) ?? resolveOrderId(id);
  const change = (id: string, edit: (tab: ActiveTab) => ActiveTab) => {
    const tab = tabs.get(idOf(id));
    if (tab) tabs.set(tab.id, edit(tab));
  };
  /** A bill that the server may know by the event that made it. */
  const open = (localId: string, event: string, make: (id: string) => ActiveTab, orderId?: string) => {
    const known = listed.find((tab) => tab.client_event_id === event);
    if (known) listedAs.set(localId, known.id);
    const id = orderId ?? idOf(localId);
    if (!tabs.has(id) && !known) tabs.set(id, make(id));
  };

  const apply = (write: BillWrite) => {
    const { entry } = write;
    if (!changesBills(entry)) return;
    switch (entry.kind) {
      case 'openTab':
        // What is to be fetched some day is no open bill.
        if (entry.body.outlet_id !== outletId || entry.body.titipan) break;
        open(entry.localOrderId, entry.clientEventId, (id) => openedTab(entry, id, write), write.orderId);
        break;
      case 'rentalStart':
      case 'bookingArrive': {
        if (entry.outletId !== outletId) break;
        const { clientEventId, localOrderId, billClientEventId = clientEventId } = entry;
        if (entry.billMode === 'new') {
          open(localOrderId, billClientEventId, (id) => startedTab(entry, id, outletId), write.orderId);
        } else if ('ahead' in entry) {
          change(localOrderId, (tab) => withBroughtAlong(tab, entry.ahead));
        }
        const { ticket, players = [], dishes } = entry;
        if (dishes) {
          const round = { ...entry, clientEventId: roundOfDishes(clientEventId), lines: dishes };
          change(localOrderId, (tab) => withRound(tab, round));
        }
        if (!ticket?.line) break;
        change(localOrderId, (tab) => withTicket(tab, entry, ticket.line, clientEventId));
        players.forEach(({ localOrderId: own, label }, at) => {
          const event = `${clientEventId}:${at}`;
          const guest = { tableId: entry.tableId, customer_name: String(label ?? '') };
          open(own, event, (id) => rentalTab(entry, { id, outletId, event, ...guest }));
          change(own, (tab) => withTicket(tab, entry, ticket.line, event));
        });
        break;
      }
      case 'rentalTicket': {
        const { clientEventId, localOrderId, player, label: customer_name, billAt } = entry;
        const event =
          'new' in player ? (player.new.bonClientEventId ?? clientEventId) : `${clientEventId}:bill`;
        if (billAt?.outletId === outletId) {
          open(localOrderId, event, (id) => rentalTab(entry, { id, event, customer_name, ...billAt }));
        }
        change(localOrderId, (tab) => withTicket(tab, entry, entry.line, clientEventId));
        break;
      }
      case 'rentalOvertime':
        change(entry.localOrderId, (tab) => withOvertime(tab, entry));
        break;
      case 'rentalEvent': {
        const { type, target_table_id } = entry.body;
        if (type === 'undo') takeStartBack(tabs, entry, writes);
        if (type !== 'move' || !entry.localOrderId) break;
        change(entry.localOrderId, (tab) => ({
          ...tab,
          table_id: String(target_table_id),
          table_code: tableCodeOf(outletId, String(target_table_id)),
        }));
        break;
      }
      case 'bookingUnseat':
        takeStartBack(tabs, entry, writes);
        break;
      case 'rentalStop':
        if (entry.localOrderId) change(entry.localOrderId, (tab) => withPlayedTime(tab, entry));
        break;
      case 'addLines':
        change(entry.localOrderId, (tab) => withRound(tab, entry, write));
        break;
      case 'closeAndPay': {
        const { split, grand_total } = entry.body;
        if (!split) tabs.delete(idOf(entry.localOrderId));
        else change(split.parent_id, (tab) => withGuestPaid(tab, split, grand_total, tendersOf(entry.body)));
        break;
      }
      case 'orderAbsorb': {
        const source = tabs.get(idOf(entry.sourceOrderId));
        if (source) change(entry.targetOrderId, (tab) => withAbsorbed(tab, source));
        tabs.delete(idOf(entry.sourceOrderId));
        break;
      }
      case 'voidOrder':
        tabs.delete(idOf(entry.orderId));
        break;
      case 'fireCourse':
        change(entry.localOrderId, (tab) => ({
          ...tab,
          lines: tab.lines.map((line) =>
            line.kitchen_state === 'held' ? { ...line, kitchen_state: 'pending' } : line,
          ),
        }));
        break;
      case 'moveTable':
        change(entry.localOrderId, (tab) => ({
          ...tab,
          table_id: entry.newTableId,
          table_code: entry.newTableCode ?? (tab.table_id === entry.newTableId ? tab.table_code : undefined),
        }));
        break;
      case 'attachTabCustomer':
        change(entry.orderId, (tab) => ({
          ...tab,
          customer_id: entry.customerId,
          customer_name: entry.customerName ?? undefined,
          ...(entry.delivery && deliveryOf(entry.delivery)),
          ...(entry.shownByPlatform && {
            platform_order_ref: entry.shownByPlatform.platform_order_ref,
            platform_app_total_minor: entry.shownByPlatform.platform_app_total_minor ?? undefined,
          }),
        }));
        break;
      case 'setTabGuestCount':
        change(entry.orderId, (tab) => ({ ...tab, guest_count: entry.guestCount }));
        break;
      case 'setTabReductions':
        change(entry.orderId, (tab) => ({ ...tab, ...reducedBy(entry.body, entry.shown) }));
        break;
      case 'partialPayment':
        change(entry.orderId, (tab) => withDeposit(tab, entry));
        break;
      case 'kitchenState':
      case 'splitCancel':
      case 'cancelSentLine':
        if (entry.orderId) change(entry.orderId, (tab) => withCancel(tab, entry));
        else if (entry.kind === 'kitchenState')
          for (const tab of tabs.values()) tabs.set(tab.id, withMove(tab, entry));
        break;
      default:
        entry satisfies never;
    }
  };
  for (const write of writes) {
    try {
      apply(write);
    } catch (error) {
      // Another version may have written it. It still goes to the server; the till must stay open.
      console.warn(`bills: a queued ${write.entry.kind} can't be shown`, error);
    }
  }
  return [...tabs.values()];
}

/** All of it, so that nothing of an older one is left. */
const deliveryOf = (told: Delivery) => ({
  delivery_recipient: told.delivery_recipient,
  delivery_phone: told.delivery_phone,
  delivery_address: told.delivery_address,
  delivery_fee_minor: told.delivery_fee_minor,
});

const reducedBy = ({ discount, tip_amount }: Reductions, shown: ShownReductions | undefined) => ({
  manual_discount_gross_minor: discount?.amount ?? 0,
  manual_discount_reason: discount?.reason,
  manual_discount_preset_id: discount?.preset_id,
  manual_discount_rule: discount?.rule,
  declared_promotions: shown?.declared_promotions,
  discount_approval: shown?.discount_approval,
  ...(tip_amount !== undefined && { tip_amount }),
});

function openedTab(entry: EntryOf<'openTab'>, id: string, write: BillWrite): ActiveTab {
  const { body } = entry;
  const openedAt = entry.clientCreatedAt ?? entry.enqueuedAt;
  return {
    id,
    outlet_id: body.outlet_id,
    order_number: write.orderNumber ?? entry.localOrderNumber,
    status: 'open',
    source: 'cashier',
    client_event_id: entry.clientEventId,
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
    opened_at: openedAt,
    updated_at: openedAt,
    paid_to_date_minor: 0,
    ...withAhead(entry.ahead),
    paid_in_full: false,
    ...(body.reductions && reducedBy(body.reductions, entry.shown)),
    lines: linesOf(body.lines, entry, write),
  };
}

const tableCodeOf = (outletId: string, tableId: string | undefined) =>
  peekCachedTables(outletId)?.find(({ id }) => id === tableId)?.code;

interface NewRentalTab {
  id: string;
  outletId: string;
  /** By which the server knows it. */
  event: string;
  tableId?: string | undefined;
  customer_id?: string | null;
  customer_name?: string | undefined;
}

/** A bill that was made for guests who play, on which nothing stands yet. */
function rentalTab(
  { clientCreatedAt, enqueuedAt }: Pick<OutboxEntry, 'clientCreatedAt' | 'enqueuedAt'>,
  { id, outletId, event, tableId, customer_id = null, customer_name }: NewRentalTab,
): ActiveTab {
  const openedAt = clientCreatedAt ?? enqueuedAt;
  return {
    id,
    outlet_id: outletId,
    order_number: '',
    status: 'open',
    source: 'cashier',
    client_event_id: event,
    vertical: 'fnb',
    fulfillment_type: 'dine_in',
    table_id: tableId ?? null,
    table_code: tableCodeOf(outletId, tableId),
    guest_count: null,
    customer_id,
    customer_name,
    opened_at: openedAt,
    updated_at: openedAt,
    paid_to_date_minor: 0,
    paid_in_full: false,
    lines: [],
  };
}

const startedTab = (
  entry: EntryOf<'rentalStart' | 'bookingArrive'>,
  id: string,
  outletId: string,
): ActiveTab => ({
  ...rentalTab(entry, {
    id,
    outletId,
    event: entry.billClientEventId ?? entry.clientEventId,
    tableId: entry.tableId,
    customer_id: entry.body.member_customer_id ?? null,
    customer_name: entry.body.guest_name ?? undefined,
  }),
  ...('ahead' in entry && withAhead(entry.ahead)),
});

const withAhead = (ahead: readonly AheadOnBill[] | undefined) =>
  ahead && { status: 'partial_paid' as const, ...paidAheadBy(ahead) };

/** Guests who have ordered before they play bring what they have paid ahead to that bill. */
function withBroughtAlong(tab: ActiveTab, ahead: readonly AheadOnBill[] = []): ActiveTab {
  const { payments = [], open_debt_amount = 0 } = tab.paid_ahead ?? {};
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
  tabs: Map<string, ActiveTab>,
  { sessionId, madeBills = [] }: Pick<EntryOf<'rentalEvent'>, 'madeBills'> & { sessionId?: string },
  writes: readonly BillWrite[],
): void {
  if (!sessionId) return;
  const start = writes.find(({ entry }) => 'dishes' in entry && entry.sessionId === sessionId);
  const dishes = start && roundOfDishes(start.entry.clientEventId);
  for (const tab of tabs.values()) {
    const lines = tab.lines.filter(
      ({ rental_session_id, batch_id }) => rental_session_id !== sessionId && batch_id !== dishes,
    );
    const isMadeForIt = tab.client_event_id !== undefined && madeBills.includes(tab.client_event_id);
    const hasOthers = lines.some(({ kitchen_state }) => kitchen_state !== 'cancelled');
    if (isMadeForIt && !hasOthers && tab.paid_to_date_minor === 0) tabs.delete(tab.id);
    else if (lines.length < tab.lines.length) tabs.set(tab.id, { ...tab, lines });
  }
}

type Played = EntryOf<'rentalStart' | 'bookingArrive' | 'rentalStop' | 'rentalTicket' | 'rentalOvertime'>;

/** `event` is what the server knows the lines by. */
function withTime(
  tab: ActiveTab,
  { clientCreatedAt, enqueuedAt, sessionId }: Played,
  timeLines: readonly QueuedTimeLine[],
  event: string,
): ActiveTab {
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
  return { ...tab, paid_in_full: false, bill_check_total_minor: null, lines: [...tab.lines, ...lines] };
}

function withPlayedTime(tab: ActiveTab, entry: EntryOf<'rentalStop'>): ActiveTab {
  const { clientEventId, sessionId, timeLines = [] } = entry;
  // Another till may have stopped them in the same second.
  const isBilled = tab.lines.some(
    (line) =>
      line.line_kind === 'time' && line.rental_session_id === sessionId && line.kitchen_state !== 'cancelled',
  );
  return isBilled ? tab : withTime(tab, entry, timeLines, clientEventId);
}

const withTicket = (tab: ActiveTab, entry: Played, line: QueuedTimeLine | undefined, event: string) =>
  line ? withTime(tab, entry, [line], event) : tab;

/** What a player has played past their tickets, in place of what stood there. */
function withOvertime(tab: ActiveTab, entry: EntryOf<'rentalOvertime'>): ActiveTab {
  const { clientEventId, playerId, line } = entry;
  if (tab.lines.some(({ batch_id }) => batch_id === clientEventId)) return tab;
  const others = tab.lines.filter((other) => !isOvertimeOf(other, playerId));
  return withTime({ ...tab, lines: others }, entry, line ? [line] : [], clientEventId);
}

export const isOvertimeOf = ({ rental_detail: detail }: OrderLine, playerId: string): boolean =>
  detail?.['overtimeMinutes'] !== undefined &&
  resolveOrderId(String(detail['playerId'])) === resolveOrderId(playerId);

type Round = Pick<EntryOf<'addLines'>, 'clientEventId' | 'clientCreatedAt' | 'enqueuedAt' | 'lines'>;

function withRound(tab: ActiveTab, entry: Round, write: Pick<BillWrite, 'lineIds'> = {}): ActiveTab {
  if (tab.lines.some(({ batch_id }) => batch_id === entry.clientEventId)) return tab;
  const lines = linesOf(entry.lines, entry, write);
  return { ...tab, paid_in_full: false, bill_check_total_minor: null, lines: [...tab.lines, ...lines] };
}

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

function withMove(tab: ActiveTab, { orderItemId, state }: EntryOf<'kitchenState'>): ActiveTab {
  if (!tab.lines.some(({ id }) => id === orderItemId)) return tab;
  const lines = tab.lines.map((line) =>
    line.id === orderItemId
      ? { ...line, kitchen_state: effectiveKitchenState(line.kitchen_state, state) }
      : line,
  );
  return { ...tab, lines };
}

/** A cancelled line stays on the bill, and what belongs to it is cancelled too. */
function withCancel(tab: ActiveTab, entry: LineCancelEntry): ActiveTab {
  const { clientEventId } = entry;
  const id = 'orderItemId' in entry ? entry.orderItemId : entry.resolvedOrderItemId;
  const line = id
    ? tab.lines.find((each) => each.id === id)
    : 'line' in entry && findSentLine(tab.lines, entry.line);
  if (!line || tab.lines.some(({ local_id }) => local_id === clientEventId)) return tab;
  const wanted = 'cancelQty' in entry ? entry.cancelQty : undefined;
  // Another till may have taken some of them off before: never more than the line has.
  const units = wanted && wanted < Number(line.quantity) ? wanted : undefined;
  const lines = tab.lines.flatMap((each): OrderLine[] => {
    const isPart =
      each.parent_order_item_id !== null && each.parent_order_item_id === (line.id || line.local_id);
    if (each !== line && !isPart) return [each];
    if (!units) return [{ ...each, kitchen_state: 'cancelled' }];
    const some = (Number(each.quantity) * units) / Number(line.quantity);
    const [taken, rest] = takeUnits(each, some, isPart ? `${clientEventId} ${each.id}` : clientEventId);
    const parent_order_item_id = isPart ? clientEventId : each.parent_order_item_id;
    return [rest, { ...taken, parent_order_item_id, kitchen_state: 'cancelled' }];
  });
  return { ...tab, bill_check_total_minor: null, lines };
}

function linesOf(
  lines: readonly BillLine[],
  entry: Omit<Round, 'lines'>,
  { lineIds }: Pick<BillWrite, 'lineIds'>,
): OrderLine[] {
  // A package may have no id yet, and goes by the till's own until then.
  const nameOf = new Map(lines.map(({ local_id }, at) => [local_id, lineIds?.[at] || local_id]));
  const sentAt = entry.clientCreatedAt ?? entry.enqueuedAt;
  const orderedAt = (ago: number) => new Date(Date.parse(sentAt) - ago * 1000).toISOString();
  return lines.map((line, at) => ({
    ...orderedLine(line),
    // Empty until the server has named it; `local_id` tells the lines apart.
    id: lineIds?.[at] ?? '',
    name: line.open_name || line.kitchen_name || '',
    quantity: String(line.quantity),
    line_total: lineGrossMinor(line.unit_price_minor, line.quantity) + (line.line_add_on_minor ?? 0),
    kitchen_state: line.hold_for_later ? 'held' : 'pending',
    batch_id: entry.clientEventId,
    batch_sent_at: sentAt,
    ordered_at: line.ordered_ago_s ? orderedAt(line.ordered_ago_s) : undefined,
    line_kind: 'item',
    parent_order_item_id: (line.parent_local_id && nameOf.get(line.parent_local_id)) || null,
  }));
}
