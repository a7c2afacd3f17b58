/*
 * Sets up a kitchen with a paired display and two stations, and sends it six rounds of orders at
 * different ages. Categories are given their stations first, because addRound copies the station
 * from the category onto each order line. addRound then looks up dishes, sizes and options by
 * their Indonesian names, works out prices, and stores an open order with its lines. The
 * catalogue, the café's tables and a waiter have to exist beforehand.
 */
import { randomUUID } from 'node:crypto';
import { orderItems, orders } from '../bills/rows.ts';
import { categories } from '../catalog/categories.ts';
import { items, itemVariants, modifiers } from '../catalog/itemRows.ts';
import { devices, users } from '../core/identity.ts';
import { kitchenStations } from '../kitchen/kitchenStations.ts';
import { outlets } from '../outlet/outlets.ts';
import { floorTables } from '../tables/tables.ts';
import type { SampleShop } from './sampleShop.ts';

/**
 * Categories by their Indonesian names; one that is not listed here gets no station from this
 * code.
 */
const STATIONS = { Bar: ['Kopi', 'Non-Kopi'], Dapur: ['Roti', 'Kue'] };

/**
 * Names, sizes and options must be spelled as in the Indonesian catalogue. An unknown dish or
 * option makes addRound fail, while an unknown size quietly becomes the first one.
 */
interface Dish {
  name: string;
  quantity?: number;
  options?: string[];
  size?: string;
  note?: string;
  allergy?: true;
  isReady?: true;
}
/**
 * Without a kind the round is eaten in, and without a table its order has none. The minutes say
 * how long ago it was sent.
 */
interface Round {
  table?: string;
  kind?: 'takeaway' | 'delivery';
  minutes: number;
  dishes: Dish[];
}

/**
 * Orders are numbered in the sequence of this list, whatever their minutes say. In the last round
 * everything is ready, while the one before it has nothing ready yet.
 */
const ROUNDS: Round[] = [
  {
    table: '6',
    minutes: 16,
    dishes: [
      { name: 'Roti Bakar Srikaya', quantity: 2, note: 'Potong empat, srikayanya dipisah' },
      { name: 'Kafe Latte', size: 'Besar', options: ['Shot espresso'] },
      { name: 'Es Matcha Latte', options: ['Tanpa gula'] },
    ],
  },
  {
    kind: 'takeaway',
    minutes: 11,
    dishes: [
      { name: 'Es Kopi Susu Aren', quantity: 2, options: ['Gula sedikit'] },
      { name: 'Es Americano', size: 'Besar' },
    ],
  },
  {
    table: '9',
    minutes: 8,
    dishes: [
      { name: 'Es Kopi Susu Aren', options: ['Susu oat'], note: 'susu sapi', allergy: true },
      { name: 'Es Teh Lemon' },
      { name: 'Roti Bakar Srikaya' },
    ],
  },
  {
    kind: 'takeaway',
    minutes: 5,
    dishes: [
      { name: 'Es Americano', isReady: true },
      { name: 'Croissant Mentega', note: 'Dihangatkan' },
    ],
  },
  { table: '2', minutes: 3, dishes: [{ name: 'Cappuccino' }, { name: 'Donat Gula', quantity: 3 }] },
  {
    table: '8',
    minutes: 7,
    dishes: [
      { name: 'Kafe Latte', isReady: true },
      { name: 'Croissant Mentega', quantity: 2, isReady: true },
    ],
  },
];

/** A kitchen with a display and two stations in the middle of a morning, for whoever pairs another one with it. */
export function addKitchen({ db, outlet, now }: SampleShop): void {
  db.update(outlets, outlet.id, { uses_kds: true });
  const paired_at = now.toISOString();
  // Paired and last seen at the same moment, with no event processed so far.
  db.insert(devices, {
    outlet_id: outlet.id,
    device_kind: 'kds',
    last_processed_seq: 0,
    paired_at,
    first_paired_at: paired_at,
    last_seen_at: paired_at,
  });
  for (const [name, made] of Object.entries(STATIONS)) {
    db.insert(kitchenStations, { name });
    for (const category of db
      .list(categories)
      .filter((each) => made.includes(each.name_localized['id-ID']!))) {
      // Has to be done before the rounds are added, or their lines would carry no station.
      db.update(categories, category.id, { kitchen_station: name });
    }
  }
  // One waiter opens all the rounds.
  const waiter = db.first(users, { role: 'waiter' })!;
  for (const round of ROUNDS) addRound({ db, outlet, now }, round, waiter.id);
}

function addRound({ db, outlet, now }: Omit<SampleShop, 'owner'>, round: Round, userId: string): void {
  // Takes the first row with that Indonesian name, or undefined when there is none.
  const named = <Row extends { name_localized?: Record<string, string> }>(rows: Row[], name: string) =>
    rows.find((row) => row.name_localized?.['id-ID'] === name);
  const options = db.list(modifiers);
  const at = new Date(now.getTime() - round.minutes * 60_000).toISOString();
  // One id serves as the event of the order and as the batch of its lines, as they were all sent
  // together.
  const event = randomUUID();
  // One more than the highest number at this outlet, or 1 when there is no order yet. It is read
  // anew for each round, so the rounds count on from each other; 7 is printed as 0007.
  const sequence = (db.first(orders, { outlet_id: outlet.id }, { order: '-sequence' })?.sequence ?? 0) + 1;
  const lines = round.dishes.map((dish) => {
    const item = named(db.list(items), dish.name)!;
    const sizes = db.list(itemVariants, { item_id: item.id });
    // A dish without a size takes the first variant, so each item on a round needs at least one.
    const size = (dish.size && named(sizes, dish.size)) || sizes[0]!;
    const taken = (dish.options ?? []).map((name) => named(options, name)!);
    const extra = taken.reduce((sum, option) => sum + option.price_delta_minor, 0);
    // A size without a price of its own falls back on the item's. With a price of 20,000 and one
    // option at 5,000, a unit costs 25,000, and two of them make a line of 50,000.
    const unit_price_minor = (size.unit_price_minor ?? item.unit_price_minor) + extra;
    return { dish, item, size, taken, unit_price_minor, quantity: dish.quantity ?? 1 };
  });
  // Only the subtotal is worked out, from the same prices as the lines below. Tax and the grand
  // total stay at zero while the order is open.
  const order = db.insert(orders, {
    outlet_id: outlet.id,
    sequence,
    order_number: String(sequence).padStart(4, '0'),
    client_event_id: event,
    status: 'open',
    source: 'cashier',
    vertical: outlet.vertical,
    fulfillment_type: round.kind ?? 'dine_in',
    table_id: round.table ? db.first(floorTables, { outlet_id: outlet.id, code: round.table })!.id : null,
    opened_by_user_id: userId,
    opened_at: at,
    subtotal: lines.reduce((sum, line) => sum + line.unit_price_minor * line.quantity, 0),
    tax_total: 0,
    discount_total: 0,
    service_charge_total: 0,
    tip_amount: 0,
    rounding_adjustment: 0,
    grand_total: 0,
    terms: {},
  });
  for (const { dish, item, size, taken, unit_price_minor, quantity } of lines) {
    // Made here and not by the store, because the line also uses it as its stock_line_id.
    const id = randomUUID();
    // A dish whose category is not found is stored without a station.
    const category = db.find(categories, item.category_id!);
    const sum = unit_price_minor * quantity;
    // Station and option names are copied onto the line as they are now. A ready dish changed
    // state two minutes ago, so it must belong to a round sent earlier than that; the youngest
    // here with one was sent five minutes ago.
    db.insert(orderItems, {
      id,
      stock_line_id: id,
      order_id: order.id,
      item_id: item.id,
      item_variant_id: size.id,
      name: dish.name,
      quantity,
      unit_price_minor,
      line_subtotal: sum,
      line_total: sum,
      modifiers: taken.map((option) => option.name_localized['id-ID']!),
      modifier_ids: taken.map((option) => option.id),
      note: dish.note,
      allergy: dish.allergy,
      kitchen_station: category?.kitchen_station,
      kitchen_state: dish.isReady ? 'ready' : 'pending',
      state_changed_at: dish.isReady ? new Date(now.getTime() - 120_000).toISOString() : null,
      batch_id: event,
      batch_sent_at: at,
    });
  }
}
