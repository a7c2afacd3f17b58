/*
 * Lets sales that were paid at this till, but are still in its outbox, appear in the same list as
 * those from the server. readUnsentSales picks the paying entries from the queue and the
 * quarantine, unsentSale turns each into a RecentOrder, and withUnsent puts them among the
 * server's orders of a period. The local id made from the client event id ties these steps
 * together: isUnsentSale knows a sale by its prefix, and withUnsent resolves it to find the sale
 * among the server's.
 */
import type { OrderLine } from '@meradin/wire/bills/orders';
import { paidWay } from '@meradin/wire/bills/paidWay';
import type { NewSale } from '@meradin/wire/bills/sales';
import { billsBefore } from '../../api/bills/tabsCache';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { listOwnEntries, listOwnQuarantineEntries } from '../../api/outbox/queue/counts';
import type { EntryOf, OutboxEntry } from '../../api/outbox/queue/entry';
import { tendersOf } from '../../api/outbox/queue/tendersOf';
import type { RecentOrder, RecentOrderLine } from '../../api/transactions/recentOrders';
import { localSaleId } from '../../api/write/clientEventId';
import type { EntryLook } from '../../sync/entryFacts';

type SaleEntry = EntryOf<'sale'> | EntryOf<'closeAndPay'>;

const isSale = (entry: OutboxEntry): entry is SaleEntry =>
  entry.kind === 'sale' || entry.kind === 'closeAndPay';

/** Paid at this till, and not at the server yet: it has no number, and nothing can be done about it there. */
export const isUnsentSale = ({ id }: Pick<RecentOrder, 'id'>): boolean => id.startsWith(localSaleId(''));

/** Also those that the server has refused: the money was taken. */
export async function readUnsentSales(): Promise<SaleEntry[]> {
  // The queue's entries come first and the refused ones after them, whatever their times;
  // withUnsent does the sorting.
  const lists = await Promise.all([listOwnEntries(), listOwnQuarantineEntries()]);
  return lists.flat().filter(isSale);
}

/** The sale as the server will list it. Stored entries may be old, so nothing in them is taken for granted. */
export function unsentSale(entry: SaleEntry, look: EntryLook, billOf = billsBefore()): RecentOrder {
  // Partial makes the compiler ask for a fallback wherever a RecentOrder needs a value.
  const body = entry.body as Partial<NewSale>;
  // Stands for opening, closing and updating alike, and withUnsent uses it to place the sale in a
  // period.
  const at = entry.clientCreatedAt ?? entry.enqueuedAt;
  const tenders = tendersOf(body);
  // Where the kitchen hears first, the payment says only what was paid: the rest stands on the bill.
  const bill = entry.kind === 'closeAndPay' ? billOf(entry) : null;
  const paidTableId = entry.kind === 'closeAndPay' ? entry.paidTableId : null;
  // The payment's own table goes before the one noted on the entry, and the bill's comes last;
  // null if none of them has one.
  const tableId = body.table_id ?? paidTableId ?? bill?.table_id ?? null;
  // What goes on a tab is a tender but not money received: 50,000 in cash and 30,000 on the tab
  // leave an open debt of 30,000.
  const owed = tenders.filter(({ method }) => method === 'tab');
  return {
    id: localSaleId(entry.clientEventId),
    order_number: body.local_receipt_number ?? '',
    local_receipt_number: body.local_receipt_number,
    status: 'closed',
    vertical: body.vertical ?? 'fnb',
    opened_at: at,
    closed_at: at,
    updated_at: at,
    table_id: tableId,
    table_code:
      (entry.kind === 'sale' && entry.tableCode) || (tableId && look.tableCode(tableId)) || bill?.table_code,
    customer_id: body.customer_id || bill?.customer_id || null,
    customer_name:
      body.delivery_recipient ?? body.customer_name ?? bill?.delivery_recipient ?? bill?.customer_name,
    fulfillment_type: body.fulfillment_type ?? bill?.fulfillment_type,
    sales_platform: bill?.sales_platform,
    platform_order_ref: bill?.platform_order_ref,
    price_list: body.price_list,
    subtotal: body.subtotal ?? 0,
    tax_total: body.tax_total ?? 0,
    taxes_by_code: body.taxes_by_code,
    discount_total: body.discount_total ?? 0,
    service_charge_total: body.service_charge_total ?? 0,
    rounding_adjustment: body.rounding_adjustment ?? 0,
    tip_amount: body.tip_amount ?? 0,
    grand_total: body.grand_total ?? 0,
    open_debt_amount: owed.reduce((sum, { amount }) => sum + amount, 0),
    refund_count: 0,
    payments: tenders.map((tender, index) => ({
      id: `${entry.clientEventId}:${index}`,
      ...paidWay(tender),
      amount: tender.amount,
      refunded: 0,
      deposit: false,
      processed_at: at,
    })),
    lines: bill
      ? linesOf(entry, bill.lines, {
          made: (line, id) => lineOfBill(line, id, look),
          // A part names its whole by the id, or by the local id for a line that has no other yet.
          isPartOf: ({ parent_order_item_id: parent }, { id, local_id }) =>
            parent !== null && parent === (id || local_id),
        })
      : linesOf(entry, body.lines ?? [], {
          made: (line, id) => lineOf(line, id, look),
          // Without the check for a parent, two lines that lack both fields would match as
          // undefined and look like part and whole.
          isPartOf: ({ parent_local_id: parent }, { local_id }) => Boolean(parent) && parent === local_id,
        }),
  };
}

/**
 * What differs between the lines of a bill and those of a payment, so that linesOf can number and
 * link both in the same way.
 */
interface Making<Line> {
  made: (line: Line, id: string) => RecentOrderLine;
  isPartOf: (line: Line, whole: Line) => boolean;
}

/** They have no ids yet: they go by their places. */
function linesOf<Line>(
  { clientEventId }: SaleEntry,
  lines: readonly Line[],
  { made, isPartOf }: Making<Line>,
): RecentOrderLine[] {
  return lines.map((line, at) => {
    // Gives -1 for a line that stands alone, which then gets no parent. For an entry "e1", a third
    // line that belongs to the first becomes "e1:2" with the parent "e1:0".
    const whole = lines.findIndex((other) => isPartOf(line, other));
    return {
      ...made(line, `${clientEventId}:${at}`),
      ...(whole >= 0 && { parent_order_item_id: `${clientEventId}:${whole}` }),
    };
  });
}

/**
 * An open item keeps the name typed for it; others take the name that the device knows for the
 * item, if it has one.
 */
const lineOfBill = (line: OrderLine, id: string, look: EntryLook): RecentOrderLine => ({
  id,
  name: (!line.is_open_item && look.itemName?.(line.item_id)) || line.name,
  variant_name_localized: line.variant_name_localized && JSON.stringify(line.variant_name_localized),
  quantity: line.quantity,
  cut_parts: line.cut_parts,
  unit_price: line.unit_price,
  line_subtotal: line.line_subtotal,
  line_tax_total: 0,
  line_total: line.line_total,
  line_discount_gross_minor: line.line_discount_gross_minor,
  line_kind: line.line_kind,
  cancelled: line.kitchen_state === 'cancelled',
  kitchen_state: line.kitchen_state,
  ...asOrdered(line),
});

/**
 * Fields that both kinds of line carry under the same names. Modifiers may be absent in an entry,
 * but a listed line needs an array.
 */
const asOrdered = (line: OrderLine | NewSale['lines'][number]) => ({
  modifiers: line.modifiers ?? [],
  note: line.note,
  allergy: line.allergy,
  weight_unit_label: line.weight_unit_label,
  measured_grams: line.measured_grams,
  charged_grams: line.charged_grams,
  bag_grams: line.bag_grams,
  serials: line.serial_nos?.map((serial_no) => ({ serial_no })),
});

/**
 * Takes the typed name first, then the item's, then the kitchen's, and an empty one if all are
 * missing. The quantity becomes text, as listed lines have it.
 */
const lineOf = (line: NewSale['lines'][number], id: string, look: EntryLook): RecentOrderLine => ({
  id,
  name: line.open_name || look.itemName?.(line.item_id) || line.kitchen_name || '',
  quantity: String(line.quantity),
  unit_price: line.unit_price_minor,
  line_subtotal: line.line_subtotal,
  line_tax_total: line.line_tax_total ?? 0,
  line_total: line.line_subtotal,
  line_kind: 'item',
  cancelled: false,
  kitchen_state: 'served',
  receipt_rows: line.receipt_rows,
  ...asOrdered(line),
});

/** The period's sales with those that wait, without one that the server has taken but not yet confirmed. */
export function withUnsent(
  orders: readonly RecentOrder[],
  unsent: readonly RecentOrder[],
  { from, to }: { from: string; to: string },
): readonly RecentOrder[] {
  // Recognises a sale by receipt number and closing time together, for when its local id does not
  // lead to a listed one.
  const nameOf = (order: RecentOrder) => `${order.local_receipt_number} ${order.closed_at}`;
  const ids = new Set(orders.map(({ id }) => id));
  const taken = new Set(orders.map(nameOf));
  // The start belongs to the period and the end does not, so a sale at the boundary falls into one
  // period only. Times are compared as text, which follows time only while they share one ISO
  // format.
  const waiting = unsent.filter(
    (order) =>
      order.closed_at! >= from &&
      order.closed_at! < to &&
      !ids.has(resolveOrderId(order.id)) &&
      !taken.has(nameOf(order)),
  );
  // With nothing waiting the caller gets the same array back; otherwise a new one with the latest
  // first, and the given list keeps its order.
  return waiting.length === 0
    ? orders
    : [...orders, ...waiting].sort((a, b) => (a.closed_at! < b.closed_at! ? 1 : -1));
}
