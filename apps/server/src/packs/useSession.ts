import { lookUpBy } from '../core/store/lookUp.ts';
import type { Db } from '../core/store/store.ts';
import type { NewRow, RowOf } from '../core/store/table.ts';
import { withLeft } from './lots.ts';
import { addLot, changeLot, type LotRow, paketLedger, paketLots, paketMatters } from './rows.ts';

type Entry = NewRow<RowOf<typeof paketLedger>>;

/** What a use was for: a line of a bill, or a place in a class. */
export type UsedFor = Pick<Entry, 'order_id' | 'order_item_id' | 'user_id' | 'at'> & {
  usedBy: string;
  outletId: string;
};

/** Takes one session off a lot, once for each use. Answers what it was worth. */
export function useSession(db: Db, lot: LotRow, itemId: string, about: UsedFor): number {
  const { usedBy, outletId, ...entry } = about;
  const known = standingUse(db, usedBy);
  if (known) return -known.value_minor;
  const content = lot.contents.find(({ content_item_id }) => content_item_id === itemId)!;
  const value = content.session_value;
  const left = withLeft(content, content.sessions_left - 1, content.value_left_minor - value);
  changeLot(db, lot.id, { contents: lot.contents.map((each) => (each === content ? left : each)) });
  db.insert(paketLedger, {
    ...entry,
    lot_id: lot.id,
    kind: 'use',
    sessions: -1,
    value_minor: -value,
    reason: '',
    content_item_id: itemId,
    used_by: usedBy,
  });
  if (left.sessions_left < 0) {
    db.insert(paketMatters, {
      outlet_id: outletId,
      kind: 'overdrawn',
      lot_id: lot.id,
      item_id: itemId,
      reason: '',
      order_id: about.order_id,
    });
  }
  return value;
}

/** The use that still holds; one that was taken back doesn't. */
export const standingUse = (db: Db, usedBy: string) => standingUses(db, [usedBy])(usedBy);

export function standingUses(db: Db, usedBy: readonly string[]) {
  const entriesOf = lookUpBy(db, paketLedger, 'used_by', usedBy);
  return (id: string) => {
    const last = entriesOf(id).at(-1);
    return last?.kind === 'use' ? last : undefined;
  };
}

/** It was taken back: that visit never was. */
export const isReturned = (db: Db, used_by: string): boolean =>
  db.list(paketLedger, { used_by }).at(-1)?.kind === 'reverse';

interface Settling {
  at: string;
  reason?: string;
  /** The bill on which it was charged. */
  charge_order_id?: string;
}

/** What was used beyond a lot is paid otherwise, or let go. */
export function settleMatter(db: Db, id: string, { at, reason = '', charge_order_id }: Settling): void {
  const matter = db.find(paketMatters, id);
  if (!matter || matter.settled_at) return;
  db.update(paketMatters, id, { settled_at: at, reason, charge_order_id });
  evenOut(db, matter, { sessions: 1, reason, at });
}

/** The money for it went back to whoever had paid this bill. */
export function reopenMatter(db: Db, id: string, { orderId, at }: { orderId: string; at: string }): void {
  const matter = db.find(paketMatters, id);
  if (matter?.charge_order_id !== orderId) return;
  db.update(paketMatters, id, { settled_at: null, charge_order_id: null });
  evenOut(db, matter, { sessions: -1, reason: '', at });
}

function evenOut(
  db: Db,
  { lot_id, item_id }: RowOf<typeof paketMatters>,
  entry: { sessions: number; reason: string; at: string },
): void {
  const lot = db.find(paketLots, lot_id);
  if (!lot) return;
  // A session that came back may have made it even already.
  const contents = lot.contents.map((content) =>
    content.content_item_id === item_id && (content.sessions_left < 0 || entry.sessions < 0)
      ? withLeft(content, content.sessions_left + entry.sessions, content.value_left_minor)
      : content,
  );
  changeLot(db, lot.id, { contents });
  db.insert(paketLedger, {
    lot_id: lot.id,
    kind: 'overdraw',
    value_minor: 0,
    content_item_id: item_id,
    ...entry,
  });
}

/**
 * The session is there again, with whoever has the rest by now. Where that was paid back, it is a package of its own: they
 * use it, or get its money, too.
 */
export function returnSession(db: Db, usedBy: string, by: { at: string; user_id: string | null }): void {
  const use = standingUse(db, usedBy);
  const from = use && db.find(paketLots, use.lot_id);
  if (!from) return;
  const { content_item_id, value_minor, order_id, order_item_id } = use;
  const isIt = (content: LotRow['contents'][number]) => content.content_item_id === content_item_id;
  const holder = holderOf(db, from);
  const { id: _id, seq: _seq, ...terms } = holder;
  const lot =
    holder.status === 'refunded'
      ? addLot(db, {
          ...terms,
          status: 'active',
          contents: holder.contents
            .filter(isIt)
            .map((content) => withLeft({ ...content, sessions: 1 }, 0, 0)),
        })
      : holder;
  // Of a sale that never was, nothing is left to use.
  if (lot.status !== 'cancelled') {
    changeLot(db, lot.id, {
      contents: lot.contents.map((content) =>
        isIt(content)
          ? withLeft(content, content.sessions_left + 1, content.value_left_minor - value_minor)
          : content,
      ),
    });
  }
  db.insert(paketLedger, {
    lot_id: lot.id,
    kind: 'reverse',
    sessions: 1,
    value_minor: -value_minor,
    content_item_id,
    order_id,
    order_item_id,
    used_by: usedBy,
    reason: '',
    ...by,
  });
  const [open] = db.list(paketMatters, { lot_id: lot.id, kind: 'overdrawn', settled_at: null });
  const isEven = db.get(paketLots, lot.id).contents.every(({ sessions_left }) => sessions_left >= 0);
  if (open && isEven) db.update(paketMatters, open.id, { settled_at: by.at });
}

/** Where the sessions of a package are that was passed on, perhaps more than once. */
function holderOf(db: Db, lot: LotRow): LotRow {
  if (lot.status !== 'transferred_out') return lot;
  const { at: sold_at, other_customer_id: customer_id } = db
    .list(paketLedger, { lot_id: lot.id, kind: 'transfer_out' })
    .at(-1)!;
  const { order_item_id, package_item_id } = lot;
  const next = db.first(paketLots, {
    kind: 'transfer',
    customer_id,
    sold_at,
    order_item_id,
    package_item_id,
  });
  return next ? holderOf(db, next) : lot;
}
