/*
 * Seats guests at three tables of the sample café, marks a fourth as dirty and stores the floor
 * plan. For each party an open order is inserted with its lines, and one of them also gets a
 * printed bill. Tables, menu items and a waiter must already exist, since they are found by code,
 * Indonesian name and role, and a miss throws. Times are counted back from the shop's `now`, so
 * the guests have sat equally long whenever the sample is made.
 */
import { randomUUID } from 'node:crypto';
import { tableItemId } from '@meradin/domain/floorplan/placing';
import type { FixtureKind, PlanItem, Room, TableShape } from '@meradin/domain/floorplan/plan';
import { nextNumber } from '../bills/newOrder.ts';
import { orderItems, orders } from '../bills/rows.ts';
import { figuresOfBill } from '../bills/workedOut.ts';
import { items, itemVariants } from '../catalog/itemRows.ts';
import { users } from '../core/identity.ts';
import { floorPlans } from '../tables/floorPlans.ts';
import { floorTables } from '../tables/tables.ts';
import type { SampleShop } from './sampleShop.ts';

const MINUTE_MS = 60_000;

interface Guests {
  table: string;
  name?: string;
  minutesAgo: number;
  /** By their Indonesian names. */
  ordered: Record<string, number>;
  hasBill?: true;
}

const SITTING: Guests[] = [
  {
    table: '3',
    name: 'Bu Ratna',
    minutesAgo: 74,
    ordered: { 'Es Kopi Susu Aren': 3, 'Croissant Mentega': 2, 'Donat Gula': 1 },
  },
  { table: '4', minutesAgo: 51, ordered: { Cappuccino: 2, 'Roti Bakar Srikaya': 2 }, hasBill: true },
  { table: '6', name: 'Andre', minutesAgo: 18, ordered: { 'Es Americano': 2, 'Roti Kayu Manis': 2 } },
];

/** Who sits in the café when it is opened for the first time, and how its rooms are laid out. */
export function addFullTables(shop: SampleShop): void {
  for (const guests of SITTING) addBill(shop, guests);
  const { db } = shop;
  // Nobody in SITTING has table 5, so it is dirty and without guests.
  db.update(floorTables, tableId(shop, '5'), { cleaning_status: 'dirty' });
  const saved_at = shop.now.toISOString();
  // The plan takes the id of its outlet, which ties it to that outlet without a further column.
  db.insert(floorPlans, { id: shop.outlet.id, plan: { v: 2, rooms: roomsOf(shop) }, saved_at });
}

const tableId = ({ db, outlet }: SampleShop, code: string): string =>
  db.first(floorTables, { outlet_id: outlet.id, code })!.id;

function addBill(shop: SampleShop, { table, name, minutesAgo, ordered, hasBill }: Guests): void {
  const { db, outlet, now } = shop;
  const time = new Date(now.getTime() - minutesAgo * MINUTE_MS).toISOString();
  // One id marks both the order and the batch of its lines, as if everything had been sent to the
  // kitchen in one go when the order was opened.
  const event = randomUUID();
  // The totals start at zero and stay so here. What the guests owe is worked out from the lines,
  // further down, for the printed bill.
  const order = db.insert(orders, {
    outlet_id: outlet.id,
    ...nextNumber(db, outlet.id),
    client_event_id: event,
    status: 'open',
    source: 'cashier',
    vertical: outlet.vertical,
    fulfillment_type: 'dine_in',
    table_id: tableId(shop, table),
    customer_name: name,
    opened_by_user_id: db.first(users, { role: 'waiter' })!.id,
    opened_at: time,
    subtotal: 0,
    tax_total: 0,
    discount_total: 0,
    service_charge_total: 0,
    tip_amount: 0,
    rounding_adjustment: 0,
    grand_total: 0,
    terms: {},
  });
  const menu = db.list(items);
  for (const [dish, quantity] of Object.entries(ordered)) {
    // The name must match the menu to the letter. A dish that was renamed there and not in SITTING
    // throws on the next line.
    const item = menu.find(({ name_localized }) => name_localized['id-ID'] === dish)!;
    // Takes the first size that is found, so a dish with several sizes is ordered in that one.
    const size = db.first(itemVariants, { item_id: item.id })!;
    const line_subtotal = size.unit_price_minor * quantity;
    // Made beforehand because the line names itself as its stock line. The stock history picks
    // lines by just that equality, once their order is closed.
    const id = randomUUID();
    db.insert(orderItems, {
      id,
      stock_line_id: id,
      order_id: order.id,
      item_id: item.id,
      item_variant_id: size.id,
      name: dish,
      quantity,
      unit_price_minor: size.unit_price_minor,
      line_subtotal,
      line_total: line_subtotal,
      kitchen_state: 'served',
      batch_id: event,
      batch_sent_at: time,
    });
  }
  if (!hasBill) return;
  // Has to wait until the lines are in, or the total would be that of an empty bill.
  const { grand_total } = figuresOfBill(db, order);
  // Table 4 sat down 51 minutes ago, so its bill was printed after 45.
  const bill_check_printed_at = new Date(now.getTime() - 6 * MINUTE_MS).toISOString();
  db.update(orders, order.id, { bill_check_printed_at, bill_check_total_minor: grand_total });
}

/**
 * Cells of the room's grid, from the left and from the top. In a room 24 wide, the kitchen at 18
 * with a width of 6 ends right at the edge.
 */
type Spot = [x: number, y: number, w: number, h: number];

function roomsOf(shop: SampleShop): Record<string, Room> {
  // The item on the plan takes its id from the table's own, so the drawing and the table that
  // orders point to stay linked.
  const table = (code: string, shape: TableShape, [x, y, w, h]: Spot): PlanItem => {
    const id = tableId(shop, code);
    return { id: tableItemId(id), kind: 'table', tableId: id, shape, x, y, w, h, rot: 0 };
  };
  // Kind and corner make the id, as in door-14-11, so two fixtures of a kind in one room can't
  // start at the same spot. Without a text the field is left out altogether.
  const thing = (kind: FixtureKind, [x, y, w, h]: Spot, text?: string): PlanItem => ({
    id: `${kind}-${x}-${y}`,
    kind,
    x,
    y,
    w,
    h,
    rot: 0,
    ...(text && { text }),
  });
  return {
    dalam: {
      w: 24,
      h: 12,
      items: [
        table('1', 'round', [1, 1, 2, 2]),
        table('2', 'round', [1, 7, 2, 2]),
        table('3', 'square', [5, 1, 3, 3]),
        table('4', 'square', [5, 7, 3, 3]),
        table('5', 'square', [10, 1, 3, 3]),
        table('6', 'rect', [10, 7, 5, 3]),
        thing('kitchen', [18, 0, 6, 3]),
        thing('counter', [18, 5, 2, 5]),
        thing('wall', [21, 8, 3, 1]),
        thing('label', [21, 9, 3, 1], 'Toilet'),
        thing('door', [14, 11, 3, 1]),
        thing('plant', [0, 11, 1, 1]),
      ],
    },
    teras: {
      w: 24,
      h: 12,
      items: [
        table('7', 'round', [2, 2, 2, 2]),
        table('8', 'round', [2, 8, 2, 2]),
        table('9', 'square', [8, 2, 3, 3]),
        table('10', 'square', [8, 7, 3, 3]),
        thing('plant', [0, 0, 1, 1]),
        thing('plant', [0, 11, 1, 1]),
        thing('plant', [15, 0, 1, 1]),
        thing('door', [17, 0, 3, 1], 'Dalam'),
      ],
    },
  };
}
