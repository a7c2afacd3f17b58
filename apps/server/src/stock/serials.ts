import { randomUUID } from 'node:crypto';
import { pickName } from '@meradin/domain/catalog/localizedName';
import {
  FoundSerial,
  NewSerials,
  Serial,
  SerialCorrection,
  SerialList,
  SerialLookup,
  SerialQuery,
  SerialTransition,
} from '@meradin/wire/stock/serials';
import { changeOrder } from '../bills/announce.ts';
import { OPEN } from '../bills/openOrder.ts';
import { orderItems, orders } from '../bills/rows.ts';
import { items, itemVariants } from '../catalog/itemRows.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { type RowOf, table } from '../core/store/table.ts';
import { customers } from '../customers/rows.ts';
import { allowed } from './allowed.ts';
import { carry } from './carry.ts';
import { bookMove, levelOf, type StockMove, stockMoves } from './ledger.ts';

export const serials = table('serials', Serial, {
  unique: [['item_variant_id', 'serial_no']],
  indexes: [['serial_no'], ['order_item_id']],
});
type SerialRow = RowOf<typeof serials>;

/** What was refunded is counted, lies there and can be sold again. */
const ON_SHELF: readonly SerialRow['status'][] = ['in_stock', 'returned'];

export const serialRoutes = resource('serials', (route) => {
  route.get(
    '/v1/inventory/serials',
    { who: { can: 'sales.order.create' }, query: SerialQuery, answer: SerialList },
    ({ db, query }) => {
      const shelf = { outlet_id: query.outlet_id, item_variant_id: query.variant_id };
      const kept = keptSerials(db, shelf);
      return {
        serials: db
          .list(serials, { ...shelf, status: ON_SHELF }, { order: 'serial_no' })
          .filter(({ serial_no }) => !kept.has(serial_no.toLowerCase())),
      };
    },
  );

  route.get(
    '/v1/inventory/serials/lookup',
    { who: { can: 'sales.order.create' }, query: SerialLookup, answer: FoundSerial },
    ({ db, query }) => found(db, findSerial(db, query)),
  );

  route.post(
    '/v1/inventory/serials',
    { who: { asks: 'inventory.adjust' }, body: NewSerials, answer: SerialList, tells: 'stock_changed' },
    (call) => {
      const { db, body } = call;
      const { outlet_id, item_variant_id } = body;
      allowed(call, outlet_id);
      db.get(itemVariants, item_variant_id);
      const isHere = (serial: string) => {
        const known = serialBy(db, serial.trim(), item_variant_id);
        return known !== undefined && ON_SHELF.includes(known.status);
      };
      refuseKept(db, { outlet_id, item_variant_id, serial_nos: body.serial_nos.filter(isHere) });
      return {
        serials: [...new Set(body.serial_nos.map((each) => each.trim()))]
          .filter(Boolean)
          .map((serial_no) => addSerial(db, { outlet_id, item_variant_id, serial_no })),
      };
    },
  );

  route.post(
    '/v1/inventory/serials/transition',
    {
      who: { asks: 'inventory.adjust' },
      body: SerialTransition,
      answer: FoundSerial,
      tells: 'stock_changed',
    },
    (call) => {
      const { db, body, now } = call;
      const piece = findSerial(db, { id: body.serial_id, serial_no: body.serial_no });
      allowed(call, piece.outlet_id);
      const { status, note = '' } = body;
      moveWith(db, piece, status, now);
      return found(db, db.update(serials, piece.id, { status, note }));
    },
  );

  route.patch(
    '/v1/inventory/serials/:serial_id',
    {
      who: { asks: 'inventory.adjust' },
      body: SerialCorrection,
      answer: FoundSerial,
      tells: 'stock_changed',
    },
    (call) => {
      const { db, params } = call;
      const piece = db.get(serials, params.serial_id);
      allowed(call, piece.outlet_id);
      // What was sold has its number on a receipt.
      const { id, item_variant_id, serial_no: serial } = piece;
      if (!ON_SHELF.includes(piece.status)) refuse(409, 'serial_settled', { details: { serial } });
      const serial_no = call.body.serial_no.trim() || serial;
      const known = serialBy(db, serial_no, item_variant_id);
      if (known && known.id !== id) refuse(409, 'serial_taken', { details: { serial: serial_no } });
      correctKept(call, piece, serial_no);
      return found(db, db.update(serials, id, { serial_no }));
    },
  );
});

/** A piece that leaves the shelf or comes back to it is one less or one more there, where somebody counts them. */
function moveWith(db: Db, piece: SerialRow, next: SerialRow['status'], at: string): void {
  const { outlet_id, item_variant_id, id, status } = piece;
  const [wasThere, isThere] = [status, next].map((each) => ON_SHELF.includes(each));
  const level = levelOf(db, piece);
  if (!level || wasThere === isThere) return;
  // Sold without its number, it has left already.
  const numbers = db.list(serials, { outlet_id, item_variant_id, status: ON_SHELF }).length;
  if (wasThere && numbers > Number(level.quantity)) return;
  const quantity = isThere ? 1 : -1;
  const sale = status === 'sold' ? saleOf(db, piece) : undefined;
  const about = sale
    ? { kind: sale.kind, source_id: sale.source_id, unit_cost_micros: sale.unit_cost_micros }
    : { kind: 'waste' as const, source_id: id, unit_cost_micros: level.avg_micros };
  bookMove(db, { outlet_id, item_variant_id, at, quantity, ...about });
}

/** What took a piece off the shelf. A refund that follows brings back no more than is still gone. */
function saleOf(db: Db, { order_item_id, item_variant_id }: SerialRow): StockMove | undefined {
  const line = db.find(orderItems, order_item_id);
  if (!line) return undefined;
  const source_id = line.stock_line_id ?? line.id;
  return db.list(stockMoves, { source_id, item_variant_id }).find(({ quantity }) => quantity < 0);
}

function findSerial(db: Db, by: { id?: string | undefined; serial_no?: string | undefined }): SerialRow {
  const serial = by.id ? db.find(serials, by.id) : by.serial_no && serialBy(db, by.serial_no.trim());
  return serial || refuse(404, 'serial_not_found');
}

/** Numbers stand on a piece in capitals, and are typed in any way. */
export function serialBy(db: Db, serial_no: string, item_variant_id?: string): SerialRow | undefined {
  const ofSize: Record<string, string> = item_variant_id ? { item_variant_id } : {};
  const exact = db.first(serials, { ...ofSize, serial_no });
  if (exact) return exact;
  const condition = `serial_no = :serial_no COLLATE NOCASE
    ${item_variant_id ? 'AND item_variant_id = :item_variant_id' : ''} LIMIT 1`;
  return db.where(serials, condition, { serial_no, ...ofSize })[0];
}

function found(db: Db, serial: SerialRow): FoundSerial {
  const item = db.get(items, db.get(itemVariants, serial.item_variant_id).item_id);
  return { ...serial, item_name: pickName(item, 'id-ID'), sale: lastSaleOf(db, serial) };
}

/** Nothing of a sale that was taken back, nor of a bill that is still open. */
function lastSaleOf(db: Db, { order_item_id, status }: SerialRow): FoundSerial['sale'] {
  const line = order_item_id && status !== 'in_stock' ? db.find(orderItems, order_item_id) : undefined;
  const order = line && db.get(orders, line.order_id);
  if (!order?.closed_at || order.status === 'voided') return undefined;
  const { order_number, outlet_id, closed_at: sold_at, customer_id } = order;
  const customer = db.find(customers, customer_id);
  return { order_number, outlet_id, sold_at, customer_name: customer?.name ?? null };
}

/** A number that has come back is the same piece. */
export function addSerial(
  db: Db,
  piece: Pick<SerialRow, 'outlet_id' | 'item_variant_id' | 'serial_no'>,
): SerialRow {
  const { item_variant_id, serial_no } = piece;
  const known = serialBy(db, serial_no, item_variant_id);
  const back = { outlet_id: piece.outlet_id, status: 'in_stock' } as const;
  return known
    ? db.update(serials, known.id, back)
    : db.insert(serials, { ...piece, ...back, order_item_id: null, note: '' });
}

interface SerialLine {
  id: string;
  order_id: string;
  item_variant_id: string | null;
  serial_nos?: readonly string[] | undefined;
}

/** What waits here for whoever fetches it with their own things, in small letters. */
function keptSerials(db: Db, { outlet_id, item_variant_id }: Shelf, except?: string): ReadonlySet<string> {
  const waiting = db.list(orders, { outlet_id, status: OPEN, titipan: 'dropoff' });
  const ids = waiting.map(({ id }) => id).filter((id) => id !== except);
  const lines = db.list(orderItems, { order_id: ids, kitchen_state: 'held' });
  return new Set(
    lines.flatMap((line) =>
      line.item_variant_id === item_variant_id
        ? (line.serial_nos ?? []).map((serial) => serial.trim().toLowerCase())
        : [],
    ),
  );
}

/** Whoever has a piece kept for them fetches it by its right number, at whichever outlet. */
function correctKept(call: BusinessCall, { item_variant_id, serial_no }: SerialRow, right: string): void {
  const { db } = call;
  const isWrong = (serial: string) => serial.trim().toLowerCase() === serial_no.toLowerCase();
  const waiting = db.list(orders, { status: OPEN, titipan: 'dropoff' });
  const order_id = waiting.map(({ id }) => id);
  for (const line of db.list(orderItems, { order_id, item_variant_id, kitchen_state: 'held' })) {
    const { serial_nos = [] } = line;
    if (!serial_nos.some(isWrong)) continue;
    db.update(orderItems, line.id, { serial_nos: serial_nos.map((each) => (isWrong(each) ? right : each)) });
    changeOrder(call, db.get(orders, line.order_id));
  }
}

/** Nobody else can have a piece that is kept for somebody, or leave with their own things what another order has. */
export function refuseKept(
  db: Db,
  { serial_nos = [], ...shelf }: Shelf & Pick<SerialLine, 'serial_nos'>,
  order?: string,
): void {
  if (serial_nos.length === 0) return;
  const kept = keptSerials(db, shelf, order);
  const serial = serial_nos.find((each) => kept.has(each.trim().toLowerCase()));
  if (serial) refuse(409, 'serial_not_in_stock', { details: { serial } });
}

/** Which pieces of an order that has ended are still there for its customer, should it go on. */
export function serialsStillThere(
  db: Db,
  outlet_id: string,
  { id, item_variant_id, serial_nos = [] }: Omit<SerialLine, 'order_id'>,
): string[] | undefined {
  if (!item_variant_id || serial_nos.length === 0) return undefined;
  const kept = keptSerials(db, { outlet_id, item_variant_id });
  const there = serial_nos.filter((serial) => {
    const piece = serialBy(db, serial, item_variant_id);
    if (!piece || kept.has(serial.trim().toLowerCase())) return false;
    return piece.status === 'sold'
      ? piece.order_item_id === id
      : ON_SHELF.includes(piece.status) && piece.outlet_id === outlet_id;
  });
  return there.length > 0 ? there : undefined;
}

/**
 * The pieces of a line leave the shelf. Two tills may have picked the same one, or it is kept for somebody: the second
 * customer hears it before they pay. Whoever fetches an order isn't asked, since older ones may name the same piece.
 * What comes out of a queue has happened, and the number goes to whoever has the piece now. One that another outlet had
 * was brought over without a word.
 */
export function sellSerials(
  { db, isFromQueue }: Pick<BusinessCall, 'db' | 'isFromQueue'>,
  outlet_id: string,
  line: SerialLine,
  at: string,
): void {
  const { item_variant_id, id: order_item_id } = line;
  if (!item_variant_id || !line.serial_nos?.length) return;
  const { serial_nos } = line;
  const isFetched = db.get(orders, line.order_id).titipan;
  if (!isFetched && !isFromQueue) refuseKept(db, { outlet_id, item_variant_id, serial_nos });
  for (const serial_no of serial_nos) {
    const known = serialBy(db, serial_no, item_variant_id);
    const isOnShelf = known && ON_SHELF.includes(known.status);
    const isThere = isOnShelf && known.outlet_id === outlet_id;
    if (!isThere && !isFromQueue) refuse(409, 'serial_not_in_stock', { details: { serial: serial_no } });
    if (isOnShelf && !isThere && levelOf(db, known)) {
      const from = { outlet_id: known.outlet_id, item_variant_id, at, source_id: randomUUID() };
      carry(db, { ...from, quantity: 1 }, outlet_id);
    }
    const { id } = known ?? addSerial(db, { outlet_id, item_variant_id, serial_no });
    db.update(serials, id, { status: 'sold', order_item_id, outlet_id });
  }
}

/** What was refunded is marked, so that whoever sells it again looks at it; a sale that never was has sold nothing. */
export function bringBackSerials(db: Db, line: SerialLine, status: 'returned' | 'in_stock'): void {
  for (const { id } of db.list(serials, { order_item_id: line.id, status: 'sold' })) {
    db.update(serials, id, { status });
  }
}

/** They lie in another outlet now than the one that had sold them. */
export function carrySerials(db: Db, line: SerialLine, outlet_id: string): void {
  for (const { id } of db.list(serials, { order_item_id: line.id, status: 'returned' }))
    db.update(serials, id, { outlet_id });
}

type Shelf = Pick<SerialRow, 'outlet_id' | 'item_variant_id'>;

/** Numbered pieces go to another outlet with their numbers; only as many go without as lie there without one. */
export function moveSerials(
  db: Db,
  from: Shelf,
  to: Shelf,
  { numbers = [], quantity, there }: { numbers?: readonly string[]; quantity: number; there: number },
): void {
  const known = db.list(serials, { ...from, status: ON_SHELF });
  const moved = new Set(numbers.map((serial) => serial.trim()).filter(Boolean));
  const unnumbered = Math.max(0, there - known.length);
  if (moved.size > quantity || quantity - moved.size > unnumbered) refuse(422, 'serials_count_mismatch');
  for (const serial of moved) {
    const piece = known.find(({ serial_no }) => serial_no.toLowerCase() === serial.toLowerCase());
    if (!piece) refuse(409, 'serial_not_in_stock', { details: { serial } });
    else db.update(serials, piece.id, { outlet_id: to.outlet_id });
  }
}

/** Each piece that has a number goes back to the supplier with it. */
export function returnSerials(db: Db, shelf: Shelf, numbers: readonly string[], quantity: number): void {
  const gone = new Set(numbers.map((serial) => serial.trim()).filter(Boolean));
  if (gone.size !== quantity) refuse(422, 'serials_count_mismatch');
  for (const serial of gone) {
    const piece = serialBy(db, serial, shelf.item_variant_id);
    const isThere = piece && ON_SHELF.includes(piece.status) && piece.outlet_id === shelf.outlet_id;
    if (!isThere) refuse(409, 'serial_not_in_stock', { details: { serial } });
    db.update(serials, piece.id, { status: 'written_off' });
  }
}
