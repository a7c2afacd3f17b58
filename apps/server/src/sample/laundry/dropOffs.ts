/*
 * Fills a sample laundry with drop-offs from one fixed table. Each row becomes an order with its
 * lines, then a deposit if one was paid, then the titipan record, and for some rows an issue or an
 * estimate. Times in the table are minutes relative to the shop's `now`, so the shelf looks
 * current whenever the sample is made. Lines are looked up in the catalogue by Indonesian name, so
 * the items must be inserted before this runs. The records hang together by the order's id, which
 * is why the order goes in first.
 */
import { randomUUID } from 'node:crypto';
import { perKgLine } from '@meradin/domain/money/perKgLine';
import { formatNota } from '@meradin/domain/titipan/notaNumber';
import { titipanReadyAt } from '@meradin/domain/titipan/titipanReadyAt';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { TitipanIssueKind, TitipanStatus } from '@meradin/wire/titipan/titipanRow';
import { chargesNow } from '../../bills/chargesThen.ts';
import { NO_FIGURES, nextNumber } from '../../bills/newOrder.ts';
import { orderItems, orders, payments } from '../../bills/rows.ts';
import { items, itemVariants } from '../../catalog/itemRows.ts';
import { tenants } from '../../core/identity.ts';
import { newReceiptToken } from '../../payment/receiptLinks.ts';
import { titipanEstimates } from '../../titipan/estimateRows.ts';
import { repriced } from '../../titipan/reprice.ts';
import { titipanIssues, titipanStates } from '../../titipan/rows.ts';
import type { SampleShop } from '../sampleShop.ts';

/**
 * Both are in minutes, like `ready`; `after` turns them into milliseconds.
 */
const [HOUR, DAY] = [60, 1_440];

/** An item, and its kilograms or pieces. */
type Work = [item: string, kgOrPieces: number];

/**
 * A row states only what is unusual about it; `add` fills in the rest.
 */
interface DropOff {
  no: number;
  name: string;
  /**
   * Empty for a legacy drop-off, whose single line `add` writes itself.
   */
  work: Work[];
  status?: TitipanStatus;
  /** When it was promised, in minutes from now; for what is ready, when it became so. */
  ready: number;
  /**
   * Above zero it adds a cash deposit and turns the order to `partial_paid`.
   */
  paid?: number;
  bags?: number;
  /**
   * Bags already fetched, out of `bags`: Wisma Kenanga has taken 1 of 3.
   */
  gone?: number;
  phone?: string;
  /**
   * `made` is the compensation in money, not a time.
   */
  issue?: [kind: TitipanIssueKind, note: string, made: number];
  legacy?: string;
  notes?: string;
  /**
   * The price sent to the customer for a new zip; `add` names that item itself, so the field suits
   * no other work.
   */
  estimate?: number;
  /**
   * Marks the second holder of a number that is already taken, as with 151.
   */
  isDouble?: boolean;
}

/**
 * These must equal the Indonesian names in washes.ts letter for letter, as `itemCalled` compares
 * them exactly. The same goes for the names written out in the rows below.
 */
const WASH = 'Cuci Setrika';
const IRON = 'Setrika Saja';
const COVER = 'Bed Cover';

/** What a busy laundry has on its shelves: something late, something nobody fetches, and something that went wrong. */
const ORDERS: DropOff[] = [
  { no: 153, name: 'Bu Yanti', work: [[WASH, 5.1]], status: 'started', ready: -HOUR },
  { no: 169, name: 'Pak Dodi', work: [[WASH, 3]], ready: 40 },
  { no: 155, name: 'Mbak Sari', work: [[WASH, 4]], status: 'started', ready: 2 * HOUR, paid: 18_000 },
  {
    no: 154,
    name: 'Bambang Hadiprasetyo',
    status: 'started',
    ready: 3 * HOUR,
    work: [
      [WASH, 7.3],
      [COVER, 1],
    ],
  },
  { no: 161, name: 'Kos Melati', work: [[IRON, 6.4]], ready: 3 * HOUR, bags: 2 },
  { no: 157, name: 'Tono', work: [[WASH, 3]], ready: 4 * HOUR },
  { no: 158, name: 'Bu Lina', work: [[WASH, 4.6]], status: 'started', ready: DAY },
  { no: 149, name: 'Pak Hendro', work: [['Jas', 2]], status: 'started', ready: DAY + HOUR, paid: 80_000 },
  { no: 162, name: 'Mas Agus', work: [[WASH, 6]], ready: DAY + 2 * HOUR },
  { no: 151, name: 'Wati', work: [['Boneka Besar', 1]], ready: DAY + 3 * HOUR },
  { no: 151, name: 'Dewi Anggraini', work: [[WASH, 3.4]], ready: DAY + 3 * HOUR, isDouble: true },
  { no: 166, name: 'Pak Surya', work: [['Ganti Ritsleting', 1]], ready: 2 * DAY, estimate: 60_000 },

  { no: 98, name: 'Pak Edi', work: [[WASH, 3.2]], status: 'ready', ready: -9 * DAY },
  {
    no: 121,
    name: 'Ibu Kartika Sari Dewi',
    work: [[COVER, 2]],
    status: 'ready',
    ready: -4 * DAY,
    paid: 35_000,
  },
  {
    no: 126,
    name: 'Pak RT',
    work: [],
    status: 'ready',
    ready: -2 * DAY,
    legacy: '1287',
    notes: 'Gorden 3 lembar',
  },
  { no: 133, name: 'Bu Ani', work: [[WASH, 5]], status: 'ready', ready: -2 * DAY, paid: 45_000 },
  { no: 137, name: 'Pak Wahyu', work: [[WASH, 4.8]], status: 'ready', ready: -DAY, paid: 55_400 },
  {
    no: 144,
    name: 'Wisma Kenanga',
    work: [[WASH, 9]],
    status: 'ready',
    ready: -DAY,
    paid: 81_000,
    bags: 3,
    gone: 1,
  },
  {
    no: 142,
    name: 'Bu Rina',
    status: 'ready',
    ready: -2 * HOUR,
    paid: 50_000,
    bags: 3,
    phone: '+628120000142',
    notes: 'Jangan pakai pemutih',
    work: [
      [WASH, 4.2],
      [COVER, 1],
    ],
  },
  {
    no: 147,
    name: 'Joko',
    work: [[WASH, 4]],
    status: 'ready',
    ready: -90,
    issue: ['luntur', 'Kemeja biru', 20_000],
  },
  { no: 163, name: 'Bu Tuti', work: [[IRON, 4.5]], status: 'ready', ready: -30 },
];

/**
 * Orders take their running number in the sequence of the table, while the number on the nota
 * comes from `no`.
 */
export function addDropOffs(shop: SampleShop): void {
  for (const dropOff of ORDERS) add(shop, dropOff);
}

function add({ db, outlet, owner, now }: SampleShop, dropOff: DropOff): void {
  // A row without a status has only been received, and one without `paid` owes everything.
  const { no, name, status = 'received', ready, paid = 0, isDouble = false } = dropOff;
  const after = (minutes: number) => new Date(now.getTime() + minutes * 60_000);
  // What is ready changed when it became so; anything else is given a change three hours ago.
  const changed = status === 'ready' ? after(ready) : after(-3 * HOUR);
  // Two days before it became ready or fell due, or two days before now if that still lies ahead.
  // With `ready` at -9 days it was taken 11 days ago; with `ready` at 40 minutes, exactly 2 days
  // ago.
  const taken = after(Math.min(ready, 0) - 2 * DAY).toISOString();
  // The order starts with `NO_FIGURES`, since its lines need its id and can only follow it.
  const order = db.insert(orders, {
    ...NO_FIGURES,
    ...nextNumber(db, outlet.id),
    outlet_id: outlet.id,
    client_event_id: randomUUID(),
    status: paid > 0 ? 'partial_paid' : 'open',
    source: 'cashier',
    vertical: 'service',
    titipan: 'dropoff',
    fulfillment_type: 'pickup',
    customer_name: name,
    opened_by_user_id: owner.id,
    opened_at: taken,
    received_at: taken,
    terms: {},
    charges: chargesNow(outlet, db.get(tenants, db.tenantId!), db.list(items)),
  });
  // All lines of one drop-off share a batch, named after the order's own event id.
  const about = { order_id: order.id, batch_id: order.client_event_id, batch_sent_at: taken };
  // Work that has only been received is held; both started and ready work count as served.
  const kitchen_state = status === 'received' ? 'held' : 'served';
  // Brought over from before, so there is no catalogue item to look up: one open line of 45,000
  // stands for the whole bundle.
  if (dropOff.legacy) {
    const amount = 45_000;
    db.insert(orderItems, {
      ...about,
      kitchen_state,
      item_id: '',
      is_open_item: true,
      name: 'Titipan lama',
      quantity: 1,
      unit_price_minor: amount,
      line_subtotal: amount,
      line_total: amount,
    });
  }
  for (const [item, kgOrPieces] of dropOff.work) {
    db.insert(orderItems, { ...about, kitchen_state, ...lineOf(db, item, kgOrPieces) });
  }
  const [issue] = dropOff.issue ? [dropOff.issue] : [];
  // Comes after the lines are inserted, as the order has had no figures until now. Joko's row
  // passes 20,000 as compensation, the others 0.
  repriced(db, order, issue?.[2] ?? 0);
  if (paid > 0) {
    db.insert(payments, {
      order_id: order.id,
      method: 'cash',
      amount: paid,
      user_id: owner.id,
      deposit: true,
      processed_at: taken,
    });
  }
  const nota = formatNota('LDY', 'A', no);
  // Shares the order's id, so there is one record for each order. The two holders of 151 differ in
  // `nota_duplicate` and in the `·2` after the number. A missing phone is made from `no` padded to
  // four digits, so 98 ends in 0098.
  db.insert(titipanStates, {
    id: order.id,
    outlet_id: outlet.id,
    kind: 'dropoff',
    status,
    created_at: taken,
    status_changed_at: changed.toISOString(),
    bags: dropOff.bags ?? 1,
    bags_collected: dropOff.gone ?? 0,
    nota_prefix: 'LDY',
    nota_letter: 'A',
    nota_seq: no,
    nota_duplicate: isDouble,
    nota_number: isDouble ? `${nota}·2` : nota,
    customer_phone: dropOff.phone ?? `+62812000${String(no).padStart(4, '0')}`,
    ready_at: promised(outlet, after(ready)),
    notes: dropOff.notes ?? '',
    pay_timing: paid > 0 ? 'deposit' : 'pickup',
    ...(dropOff.legacy && { pindahan: true, legacy_number: dropOff.legacy }),
    cancel_fee_kind: 'fixed',
    cancel_fee_value: 5_000,
    compensation_minor: issue?.[2] ?? 0,
    overpaid_kept_minor: 0,
  });
  // The compensation is the same figure that went to `repriced` and into the titipan record; the
  // three have to agree.
  if (issue) {
    const [kind, note, compensation_minor] = issue;
    db.insert(titipanIssues, {
      order_id: order.id,
      kind,
      note,
      compensation_minor,
      actor_user_id: owner.id,
      created_at: changed.toISOString(),
    });
  }
  // The order line keeps the catalogue price of 25,000, while the estimate asks 60,000. It was
  // sent an hour ago and runs out in two days.
  if (dropOff.estimate) {
    const item = itemCalled(db, 'Ganti Ritsleting');
    const amount = dropOff.estimate;
    db.insert(titipanEstimates, {
      order_id: order.id,
      link_token: newReceiptToken(),
      state: 'sent',
      author_user_id: owner.id,
      work: [{ item_id: item.id, price_minor: amount }],
      shown: [{ name: 'Ganti Ritsleting', quantity: 1, amount }],
      total_minor: amount,
      expires_at: after(2 * DAY).toISOString(),
      sent_count: 1,
      last_sent_at: after(-HOUR).toISOString(),
      created_at: after(-HOUR).toISOString(),
    });
  }
}

/**
 * A name that is not in the catalogue gives undefined despite the `!`, and the caller fails on
 * reading its id.
 */
const itemCalled = (db: SampleShop['db'], name: string) =>
  db.list(items).find(({ name_localized }) => name_localized['id-ID'] === name)!;

/**
 * Works out one order line, either weighed or by the piece. Two bed covers give quantity 2 at
 * 35,000 and a total of 70,000; a weighed wash gives quantity 1 with the whole price as its unit
 * price.
 */
function lineOf(db: SampleShop['db'], name: string, kgOrPieces: number) {
  const item = itemCalled(db, name);
  const size = db.first(itemVariants, { item_id: item.id });
  // Rounds to the nearest 100 grams and keeps the number whole: 5.1 kg becomes 51 tenths, then
  // 5,100 grams. Zero means that the item is not sold by weight.
  const grams = item.price_basis === 'per_kg' ? Math.round(kgOrPieces * 10) * 100 : 0;
  const weighed = grams > 0 && perKgLine(item.unit_price_minor, grams, item.min_charge_grams ?? 0);
  const quantity = weighed ? 1 : kgOrPieces;
  const unit_price_minor = weighed ? weighed.lineMinor : item.unit_price_minor;
  const total = unit_price_minor * quantity;
  return {
    name,
    item_id: item.id,
    item_variant_id: size?.id ?? null,
    quantity,
    unit_price_minor,
    line_subtotal: total,
    line_total: total,
    ...(weighed && { measured_grams: grams, charged_grams: weighed.chargedGrams }),
  };
}

/** For a full hour while the shop is open. What is due within the next one keeps its minutes: the board warns of it. */
function promised({ opens_at, closes_at }: Outlet, time: Date): string {
  // Measured against the real clock, not the shop's `now`. Times already past give a negative
  // difference and so are kept to the minute too.
  const isLater = time.getTime() - Date.now() > HOUR * 60_000;
  return isLater
    ? titipanReadyAt(time.toISOString(), 0, opens_at ?? null, closes_at ?? null, 420)
    : time.toISOString();
}
