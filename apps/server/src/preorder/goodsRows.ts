/*
 * Adds to order rows what only a preorder has: how much is ready, where it stands, its stock, its
 * visit and its split. `goodsRows` builds the rows and passes them to `withFacts`, which does the
 * reading in bulk and then calls `fieldsOf` for one row at a time with the facts already looked
 * up. Rows of another kind come back unchanged and in their place. Stock and clock are read for
 * the outlet of the first preorder, so the rows of one call have to belong to one outlet.
 */
import { preorderPlace } from '@meradin/domain/preorder/preorderPlace';
import { outletClock } from '@meradin/domain/schedule/businessDay';
import type { PreorderFields } from '@meradin/wire/preorder/preorderFacts';
import type { TitipanRow } from '@meradin/wire/titipan/titipanRow';
import { quantityText } from '../bills/lines.ts';
import { items } from '../catalog/itemRows.ts';
import { lookUp, lookUpBy } from '../core/store/lookUp.ts';
import type { Db } from '../core/store/store.ts';
import { outlets } from '../outlet/outlets.ts';
import { freeStock } from '../stock/promised.ts';
import { type TitipanStateRow, titipanStates } from '../titipan/rows.ts';
import { titipanRows } from '../titipan/titipanRows.ts';

type About = Parameters<typeof titipanRows>[2];

/** Orders as the tills show them; those of preorders also say where they stand. */
export const goodsRows = (db: Db, states: readonly TitipanStateRow[], about: About): TitipanRow[] =>
  withFacts(db, titipanRows(db, states, about), about.now);

/** Read once for all of them, like the rows themselves. */
export function withFacts(db: Db, rows: readonly TitipanRow[], now: string): TitipanRow[] {
  const stateOf = lookUp(db, titipanStates, rows, ({ order_id }) => order_id);
  const ordered = rows.filter(({ order_id }) => stateOf(order_id)?.kind === 'preorder');
  // Without a preorder the visits, parts, stock and items are not read at all. Past this point
  // `ordered[0]` exists.
  if (ordered.length === 0) return [...rows];
  const visitOf = lookUpBy(
    db,
    titipanStates,
    'visit_id',
    ordered,
    ({ order_id }) => stateOf(order_id)?.visit_id,
  );
  // An order that was not split off counts as its own root, so one lookup by `split_root` finds
  // the parts of both.
  const rootOf = (id: string) => stateOf(id)?.split_root ?? id;
  const roots = ordered.map(({ order_id }) => rootOf(order_id));
  const rootState = lookUp(db, titipanStates, roots);
  const partsOf = lookUpBy(db, titipanStates, 'split_root', roots);
  const sizes = ordered.flatMap(({ lines: [goods] }) => goods?.variant_id ?? []);
  const free = freeStock(db, ordered[0]!.outlet_id, sizes);
  const offsetMin = outletClock(db.find(outlets, ordered[0]!.outlet_id)).utcOffsetMin;
  const itemOf = lookUp(db, items, ordered, ({ lines: [goods] }) => goods?.item_id ?? []);

  return rows.map((row) => {
    const state = stateOf(row.order_id);
    if (state?.kind !== 'preorder') return row;
    // An order without a visit is a visit of one, which makes it position 1 of 1.
    const visit = state.visit_id ? visitOf(state.visit_id).sort(byNota) : [state];
    const root = state.split_root ? rootState(state.split_root) : undefined;
    // A part names its root and a root lists its parts, so a row never carries both.
    const parts = state.split_root ? [] : partsOf(state.id).sort(byNota);
    const [goods] = row.lines;
    // A tracked item is still uncounted where `freeStock` gave no entry for its size.
    const isCounted =
      free.has(goods?.variant_id ?? '') && itemOf(goods?.item_id ?? '')?.is_inventory_tracked === true;
    return { ...row, ...fieldsOf(row, { state, visit, root, parts, free, isCounted, now, offsetMin }) };
  });
}

/**
 * A missing number counts as 0 and comes first.
 */
const byNota = (a: TitipanStateRow, b: TitipanStateRow) => (a.nota_seq ?? 0) - (b.nota_seq ?? 0);

interface PreorderFacts {
  state: TitipanStateRow;
  /** All that was ordered in one go. */
  visit: readonly TitipanStateRow[];
  root: TitipanStateRow | undefined;
  parts: readonly TitipanStateRow[];
  /** By size. */
  free: ReadonlyMap<string, number>;
  isCounted: boolean;
  now: string;
  /** Of the clock on the outlet's wall. */
  offsetMin: number;
}

const refOf = ({ id: order_id, nota_number, status }: TitipanStateRow) => ({ order_id, nota_number, status });

/**
 * Works from its arguments alone and reads nothing, and looks only at the first line of the row.
 */
function fieldsOf(row: TitipanRow, facts: PreorderFacts): PreorderFields {
  const { state, visit, root, parts, free, isCounted, now, offsetMin } = facts;
  const [goods] = row.lines;
  const { goods_ready_at, unavailable_at, goods_ready_qty } = state;
  const wanted = Number(goods?.quantity ?? 0);
  // More can have come than is wanted: 3 ready for an order of 2 counts as 2.
  const ready = Math.min(wanted, Number(goods_ready_qty ?? 0));
  // Once the order is closed, its ready goods are no longer added to the free stock. While open, 2
  // ready and 1 free make 3, enough for an order of 3.
  const isOpen = row.status !== 'collected' && row.status !== 'cancelled';
  // What is kept for this very order is no obstacle to it.
  const forThis = (goods?.variant_id ? (free.get(goods.variant_id) ?? 0) : 0) + (isOpen ? ready : 0);
  // Kept apart because `preorderPlace` has to judge by the same terms that the row shows.
  const terms = {
    dp_forfeit_days: state.dp_forfeit_days ?? null,
    // Who paid all of it was promised that nothing is kept, also when the price changes later.
    dp_forfeit_cap_minor: state.pay_timing === 'now' ? null : (state.dp_agreed_minor ?? null),
  };
  // The visit position counts from 1. The fee flag looks at the other orders of the visit, so an
  // order's own fee does not raise it.
  return {
    goods_qty: quantityText(wanted),
    goods_ready_qty: quantityText(ready),
    goods_ready_at,
    unavailable_at,
    ...terms,
    ...(goods?.variant_id && { goods_variant_id: goods.variant_id }),
    preorder: {
      ...preorderPlace({ ...row, ...terms, goods_ready_at, unavailable_at }, now, offsetMin),
      stock_ready: isOpen && wanted > 0 && forThis >= wanted,
      stock_free: quantityText(Math.max(0, forThis)),
      ...(!isCounted && { stock_uncounted: true }),
      visit_id: state.visit_id ?? null,
      visit_position: visit.findIndex(({ id }) => id === state.id) + 1,
      visit_size: visit.length,
      visit_cancel_fee_taken: visit.some(
        ({ id, cancel_fee_kind, cancel_fee_minor = 0 }) =>
          id !== state.id && cancel_fee_kind === 'fixed' && cancel_fee_minor > 0,
      ),
      ...(root && { split_root: refOf(root) }),
      ...(parts.length > 0 && { split_parts: parts.map(refOf) }),
    },
  };
}
