/*
 * Keeps what was ordered from suppliers and how much of it has come, and serves the routes that
 * list, place, receive and end such orders. A delivery against an order is checked line by line,
 * added to what has come, priced, put on the shelf and paid, and then the status is worked out
 * anew from the lines. Goods that came without their order, and later corrections, reach the same
 * lines by way of the ledger, capped at what was ordered. Names, units and costs are not stored
 * with the lines but put together whenever an order is shown.
 */
import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import { microsText, qtyMicros, receivedQuantity, remainingText } from '@meradin/domain/stock/purchaseOrders';
import { IdOf } from '@meradin/wire/fields';
import {
  EndPurchaseOrder,
  NewPurchaseOrder,
  PurchaseOrder,
  PurchaseOrderAnswer,
  PurchaseOrderLine,
  PurchaseOrderList,
  PurchaseOrderQuery,
  PurchaseOrderReceipt,
} from '@meradin/wire/stock/purchasing';
import Type from 'typebox';
import { quantityText } from '../bills/lines.ts';
import { items, itemVariants } from '../catalog/itemRows.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { type RowOf, table } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';
import { nameIn } from './nameIn.ts';
import { nextNumber } from './nextNumber.ts';
import { payGoods } from './payGoods.ts';
import { priceByTotal } from './priceByTotal.ts';
import { addReceipt } from './receipts.ts';
import { type Goods, receiveGoods } from './receiveGoods.ts';
import { stockUnitOf } from './recipes/ingredients.ts';
import { suppliers } from './suppliers.ts';

/**
 * The lines have a table of their own and the total is summed from them, so neither is a column
 * here.
 */
const { lines: _lines, grand_total: _total, ...about } = PurchaseOrder.properties;
export const purchaseOrders = table('purchase_orders', Type.Object(about), {
  indexes: [['outlet_id', 'status']],
  steps: {
    // Else the rest of a truck that came on the day before the update would be ordered again.
    'orders know when something came of them last': `UPDATE purchase_orders SET updated_at = came.at
      FROM (SELECT tenant_id, purchase_order_id, MAX(received_at) AS at FROM stock_receipts GROUP BY 1, 2) came
      WHERE came.tenant_id = purchase_orders.tenant_id AND came.purchase_order_id = purchase_orders.id`,
  },
});
type OrderRow = RowOf<typeof purchaseOrders>;

/**
 * These are read from the catalog or worked out from the subtotal when an order is shown. What is
 * left over is stored, line_subtotal among it.
 */
const {
  item_name: _name,
  variant_name: _size,
  sku: _sku,
  unit: _unit,
  is_uncounted: _uncounted,
  unit_cost: _cost,
  unit_cost_micros: _micros,
  ...stored
} = PurchaseOrderLine.properties;
const purchaseOrderLines = table(
  'purchase_order_lines',
  Type.Object({ ...stored, purchase_order_id: IdOf('purchase_orders') }),
  {
    indexes: [['purchase_order_id']],
  },
);
type LineRow = RowOf<typeof purchaseOrderLines>;

const who = { canWithPin: 'inventory.adjust' } as const;

export const purchaseOrderRoutes = resource('purchase_orders', (route) => {
  route.get(
    '/v1/purchase-orders',
    { who, query: PurchaseOrderQuery, answer: PurchaseOrderList },
    ({ db, query: { outlet_id, status }, can }) => {
      const orders = db.list(
        purchaseOrders,
        { outlet_id, ...(status && { status }) },
        { order: '-created_at' },
      );
      // Whoever handles stock may see the orders; the costs in them need a right of their own.
      return { purchase_orders: orders.map((order) => viewOf(db, order, can('report.sales.view'))) };
    },
  );

  route.get(
    '/v1/purchase-orders/:purchase_order_id',
    { who, answer: PurchaseOrderAnswer },
    ({ db, params, can }) => {
      const order = db.get(purchaseOrders, params.purchase_order_id);
      return { purchase_order: viewOf(db, order, can('report.sales.view')) };
    },
  );

  route.post(
    '/v1/purchase-orders',
    { who, body: NewPurchaseOrder, answer: PurchaseOrderAnswer },
    ({ db, body, can }) => ({ purchase_order: viewOf(db, addOrder(db, body), can('report.sales.view')) }),
  );

  route.post(
    '/v1/purchase-orders/:purchase_order_id/receive',
    { who: { asks: 'inventory.adjust' }, body: PurchaseOrderReceipt },
    (call) => {
      const { db, params, body } = call;
      const order = db.get(purchaseOrders, params.purchase_order_id);
      const { outlet_id, supplier_id } = order;
      // The receipt comes first, because the goods are booked under its id. Outlet and supplier
      // are those of the order, not of the request.
      const receipt = addReceipt(call, {
        outlet_id,
        supplier_id,
        purchase_order_id: order.id,
        gr_number: body.gr_number,
        paid_by: body.paid_by,
      });
      const goods = takeLines(db, order, body.lines);
      // Entries of 0 are dropped on the way, so a delivery of nothing but zeros ends here.
      if (goods.length === 0) refuse(422, 'stock_quantity_invalid');
      receiveGoods(call, receipt, priceByTotal(db, goods, body.payment));
      payGoods(call, receipt, body.payment);
      // Has to come after takeLines, whose new quantities it reads back from the table.
      followLines(db, order);
    },
  );

  route.post(
    '/v1/purchase-orders/:purchase_order_id/end',
    { who, body: EndPurchaseOrder },
    ({ db, params, publish }) => {
      const order = db.get(purchaseOrders, params.purchase_order_id);
      // Ending it twice does no harm, and an order that came in full stays received.
      if (isOver(order)) return;
      db.update(purchaseOrders, order.id, { status: 'ended' });
      publish(order.outlet_id, { kind: 'stock_changed' });
    },
  );
});

/**
 * Reads the lines afresh, so whoever changes a quantity writes it before calling this. It can also
 * open a received order again, when a correction leaves something owed.
 */
function followLines(db: Db, order: OrderRow): void {
  const isDone = linesOf(db, order).every((line) => remainingText(line) === '0');
  db.update(purchaseOrders, order.id, { status: isDone ? 'received' : 'partially_received' });
}

/** More or fewer had come of it than was typed, so fewer or more are still to come. */
export function cameOtherwise(db: Db, orderId: string, item_variant_id: string, by: number): void {
  const order = db.get(purchaseOrders, orderId);
  const [line] = db.list(purchaseOrderLines, { purchase_order_id: orderId, item_variant_id });
  // Something that was never ordered changes nothing about the order.
  if (!line) return;
  const ordered = Number(line.quantity_ordered);
  // Sums what the ledger has for this size over all deliveries of the order. The change itself
  // must be booked by then, since the total before it is found by subtracting it.
  const [all] = db.select<{ quantity: number }>(
    `SELECT COALESCE(SUM(move.quantity), 0) AS quantity FROM stock_receipts receipt
     CROSS JOIN stock_moves move ON move.source_id = receipt.id AND move.item_variant_id = :item_variant_id
     WHERE receipt.purchase_order_id = :orderId AND move.kind = 'received'`,
    { orderId, item_variant_id },
  );
  // What came beyond the order was never a part of it.
  const within = Math.min(ordered, all!.quantity) - Math.min(ordered, all!.quantity - by);
  // With 36 ordered and 12 there, 30 more make 42 in the ledger, of which 36 less 12, so 24,
  // count. Taking 10 off again leaves 32, so 4 are owed once more.
  const came = Math.min(ordered, Math.max(0, Number(line.quantity_received) + within));
  db.update(purchaseOrderLines, line.id, { quantity_received: quantityText(came) });
  // An ended order stays ended, though its quantities still follow.
  if (order.status !== 'ended') followLines(db, order);
}

/** Somebody took goods in without their order, and says that they were these. */
export function cameAfterAll(db: Db, orderId: string, goods: readonly Goods[]): void {
  // Entries of one size are added up first, because the ledger already has them all. With 8
  // ordered and two entries of 5, the sum counts as 8; one by one, each would count 3.
  const came = new Map<string, number>();
  for (const { item_variant_id, quantity } of goods)
    came.set(item_variant_id, (came.get(item_variant_id) ?? 0) + quantity);
  for (const [item_variant_id, quantity] of came) cameOtherwise(db, orderId, item_variant_id, quantity);
}

/** A till that hasn't heard how the order ended shows it anew. */
export function refuseOver(db: Db, orderId: string, outlet_id: string): void {
  const order = db.get(purchaseOrders, orderId);
  // An order of another outlet gets the same answer as one that is over.
  if (isOver(order) || order.outlet_id !== outlet_id) refuse(409, 'po_receive_stale');
}

/** Nothing more of it is expected. */
const isOver = ({ status }: OrderRow): boolean => status === 'received' || status === 'ended';

const linesOf = (db: Db, { id }: OrderRow) => db.list(purchaseOrderLines, { purchase_order_id: id });

/**
 * An order may also be written down when part of it has already come.
 */
type NewLine = NewPurchaseOrder['lines'][number] & { quantity_received?: string };

export function addOrder(
  db: Db,
  body: Omit<NewPurchaseOrder, 'client_event_id' | 'lines'> & { lines: NewLine[] },
): OrderRow {
  const { expected_at } = body;
  const { id: outlet_id } = db.get(outlets, body.outlet_id);
  // A number that was typed is kept; otherwise the next one in the row is drawn, such as PO-0002
  // after PO-0001.
  const po_number = body.po_number ?? nextNumber(db, 'PO', 'purchase_orders', 'po_number');
  const { id: supplier_id } = db.get(suppliers, body.supplier_id);
  const status = body.lines.some((line) => line.quantity_received) ? 'partially_received' : 'sent';
  const order = db.insert(purchaseOrders, { outlet_id, supplier_id, po_number, expected_at, status });
  for (const line of body.lines) {
    // The row isn't used: the lookup is there for the sake of the check that this size exists.
    db.get(itemVariants, line.item_variant_id);
    // The 0 stands before the line so that a quantity it brings wins, and the order id stands
    // after it so that nothing in the line can replace it.
    db.insert(purchaseOrderLines, { quantity_received: '0', ...line, purchase_order_id: order.id });
  }
  return order;
}

/** Where some sizes are kept in another unit from now on, as much of them is still owed. */
export function scaleOrders(db: Db, item_variant_id: readonly string[], smaller: number): void {
  // Takes the lines of every order, closed ones too. The subtotal stays, so the cost of one
  // shrinks as the quantity grows: 432,000 for 24 is 18,000 each, and for 24,000 it is 18.
  for (const line of db.list(purchaseOrderLines, { item_variant_id })) {
    // A pack of 12 becomes 12,000 when the unit is a thousandth of the old one. A pack that would
    // be 1.5 or 1 can't be kept and is cleared; a line without a pack stays without.
    const pack = (line.alt_unit_factor ?? 0) * smaller;
    db.update(purchaseOrderLines, line.id, {
      quantity_ordered: quantityText(Number(line.quantity_ordered) * smaller),
      quantity_received: quantityText(Number(line.quantity_received) * smaller),
      ...(pack && {
        alt_unit_factor: Number.isInteger(pack) && pack > 1 ? pack : null,
      }),
    });
  }
}

/** All of it or nothing: a till that has seen another order than this one shows it anew. */
function takeLines(db: Db, order: OrderRow, received: PurchaseOrderReceipt['lines']): Goods[] {
  const owed = new Map(linesOf(db, order).map((line) => [line.id, line]));
  const lines = received.map((came) => {
    const line = owed.get(came.purchase_order_item_id);
    // A line stands in one entry, so that nobody receives it twice with one press.
    owed.delete(came.purchase_order_item_id);
    // An unknown line, a second entry for the same line and an order that is over all mean that
    // the till shows something old.
    if (!line || isOver(order)) refuse(409, 'po_receive_stale');
    // Turns what was typed into the unit of the stock; null says that it is more than the line
    // still owes.
    return { came, line, quantity: receivedQuantity(line, came.quantity) };
  });
  // All such lines are gathered before refusing, so that the till can mark them in one go.
  const beyond = lines.filter(({ quantity }) => quantity === null);
  if (beyond.length > 0) {
    refuse(422, 'po_received_beyond_owed', {
      lines: beyond.map(({ came, line }) => ({
        purchase_order_item_id: line.id,
        quantity_derived: came.quantity,
        quantity_remaining: remainingText(line),
      })),
    });
  }
  // Writing starts here, after every entry has passed the checks above.
  return lines.flatMap(({ came, line, quantity }) => {
    if (quantity === null || quantity === '0') return [];
    // Added in micros instead of as decimal fractions, so that many small deliveries still meet
    // the ordered quantity.
    const total = qtyMicros(line.quantity_received) + qtyMicros(quantity);
    db.update(purchaseOrderLines, line.id, { quantity_received: microsText(total) });
    const { batch_code, expiry_date, serials, pieces, settle, free, line_total_minor } = came;
    // A total typed for the line goes first: 36,000 for 2 makes 18,000 each. Then comes the price
    // of the order, and free counts where neither is there. Null is left for a price that nobody
    // knows.
    const unit_cost_micros =
      line_total_minor === undefined
        ? (costOf(line) ?? (free ? 0 : null))
        : Math.round((line_total_minor * MICROS_PER_RUPIAH) / Number(quantity));
    const { item_variant_id } = line;
    return {
      item_variant_id,
      quantity: Number(quantity),
      unit_cost_micros,
      batch_code,
      expiry_date,
      serials,
      pieces,
      settle,
    };
  });
}

/** What one of each size costs by the order. */
export const orderedCosts = (db: Db, purchase_order_id: string): ReadonlyMap<string, number> =>
  new Map(
    db.list(purchaseOrderLines, { purchase_order_id }).flatMap((line) => {
      const cost = costOf(line);
      // Sizes without a price are left out, so that a missing entry means unknown and not free.
      return cost ? [[line.item_variant_id, cost]] : [];
    }),
  );

/** Of one in the unit that the stock is kept in. */
const costOf = ({ line_subtotal, quantity_ordered }: LineRow): number | null =>
  line_subtotal ? Math.round((line_subtotal * MICROS_PER_RUPIAH) / Number(quantity_ordered)) : null;

function viewOf(db: Db, order: OrderRow, seesCosts: boolean): PurchaseOrder {
  // The subtotal is taken out of the line here and goes back in further down for those who see
  // costs. Left in the rest, it would reach everybody.
  const lines = linesOf(db, order).map(({ purchase_order_id: _, line_subtotal = 0, ...line }) => {
    const size = db.get(itemVariants, line.item_variant_id);
    const item = db.get(items, size.item_id);
    const micros = costOf({ ...line, line_subtotal } as LineRow) ?? 0;
    return {
      ...line,
      item_name: nameIn(JSON.stringify(item.name_localized)),
      variant_name: size.name_localized && nameIn(JSON.stringify(size.name_localized)),
      sku: size.sku,
      unit: stockUnitOf(item),
      is_uncounted: !item.is_inventory_tracked || item.archived_at || size.archived_at ? true : undefined,
      ...(seesCosts && {
        unit_cost: Math.round(micros / MICROS_PER_RUPIAH),
        unit_cost_micros: micros,
        line_subtotal,
      }),
    };
  });
  // Stays undefined for those who may not see costs, so the field is missing from the JSON instead
  // of showing a 0.
  const grand_total = seesCosts
    ? lines.reduce((sum, { line_subtotal = 0 }) => sum + line_subtotal, 0)
    : undefined;
  return { ...order, lines, grand_total };
}
