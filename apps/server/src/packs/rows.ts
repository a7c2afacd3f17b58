import { Id, IdOf, Money, Nullable, OneOf, Time } from '@meradin/wire/fields';
import { LedgerEntry, PAKET_FLAGS, PaketLot } from '@meradin/wire/packs/packages';
import Type from 'typebox';
import type { Db } from '../core/store/store.ts';
import { type Change, type NewRow, type RowOf, table } from '../core/store/table.ts';

const {
  lot_id: _id,
  customer_name: _name,
  open_overdraw: _over,
  value_left_minor: _left,
  last_day: _day,
  ...sold
} = PaketLot.properties;

/** Sessions paid ahead. Each is one package that was sold: two on a line are two. */
export const paketLots = table(
  'paket_lots',
  Type.Object({ id: Id, ...sold, order_item_id: Nullable(IdOf('order_items')) }),
  {
    isShared: true,
    indexes: [['customer_id'], ['order_id'], ['seq'], ['outlet_id']],
  },
);
export type LotRow = RowOf<typeof paketLots>;

const { order_number: _number, other_name: _other, ...entry } = LedgerEntry.properties;
/** Whatever happened to a lot. Nothing in it is ever changed: what was wrong is taken back by another entry. */
export const paketLedger = table(
  'paket_ledger',
  Type.Object({
    ...entry,
    order_id: Nullable(IdOf('orders')),
    order_item_id: Nullable(IdOf('order_items')),
    /** What used the session: a sale's own id for it, or a place in a class. Each uses one at most. */
    used_by: Nullable(Type.String()),
    user_id: Nullable(IdOf('users')),
    /** To whom it went, or from whom it came. */
    other_customer_id: Nullable(IdOf('customers')),
  }),
  { indexes: [['lot_id'], ['used_by'], ['order_id'], ['at']] },
);

/** Uses that no lot had a session for. Somebody at the counter charges or waives them. */
export const paketMatters = table(
  'paket_matters',
  Type.Object({
    id: Id,
    outlet_id: IdOf('outlets'),
    kind: OneOf(['lot_unknown', 'overdrawn']),
    lot_id: Nullable(IdOf('paket_lots')),
    order_id: Nullable(IdOf('orders')),
    item_id: IdOf('items'),
    settled_at: Nullable(Time),
    /** The bill on which it was charged. */
    charge_order_id: Nullable(IdOf('orders')),
    reason: Type.String(),
  }),
  { isShared: true, indexes: [['outlet_id', 'settled_at'], ['lot_id']] },
);

/** What came out of a queue against the rules of its package. */
export const paketFlags = table(
  'paket_flags',
  Type.Object({
    id: Id,
    outlet_id: IdOf('outlets'),
    flag: OneOf([...PAKET_FLAGS]),
    lot_id: Nullable(IdOf('paket_lots')),
    order_id: Nullable(IdOf('orders')),
    amount_minor: Type.Optional(Money),
    at: Time,
    reviewed_at: Nullable(Time),
  }),
  { indexes: [['outlet_id', 'at']] },
);

function nextSeq(db: Db): number {
  const [found] = db.select<{ seq: number | null }>('SELECT MAX(seq) AS seq FROM paket_lots');
  return (found?.seq ?? 0) + 1;
}

export const addLot = (db: Db, lot: Omit<NewRow<LotRow>, 'seq'>): LotRow =>
  db.insert(paketLots, { ...lot, seq: nextSeq(db) });
/** The only way to change one: tills ask for what has a higher number than they know. */
export const changeLot = (db: Db, id: string, change: Change<LotRow>): LotRow =>
  db.update(paketLots, id, { ...change, seq: nextSeq(db) });
