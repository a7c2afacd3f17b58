import { addAmounts } from '@meradin/domain/money/amounts';
import { mulDivHalfUp } from '@meradin/domain/money/mulDiv';
import { paketContentValues, paketUseValue } from '@meradin/domain/money/paketValues';
import { hasLapsed } from '@meradin/domain/packs/goodHere';
import type { LotContent, PaketLot } from '@meradin/wire/packs/packages';
import type { PaketContent } from '@meradin/wire/packs/paketTerms';
import { lookUp } from '../core/store/lookUp.ts';
import type { Db } from '../core/store/store.ts';
import { customers } from '../customers/rows.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { type LotRow, paketMatters } from './rows.ts';

/** The price of a package spread over what it holds. */
export function newContents(contents: readonly PaketContent[], value: number): LotContent[] {
  const values = paketContentValues(
    value,
    contents.map(({ sessions, normal_price_minor }) => ({ sessions, normalPrice: normal_price_minor ?? 0 })),
  );
  return contents.map(({ item_id, variant_id, sessions }, at) =>
    withLeft({ content_item_id: item_id, variant_id, sessions }, sessions, values[at]!),
  );
}

export const withLeft = (
  content: Pick<LotContent, 'content_item_id' | 'variant_id' | 'sessions'>,
  sessions_left: number,
  value_left_minor: number,
): LotContent => ({
  content_item_id: content.content_item_id,
  variant_id: content.variant_id,
  sessions: content.sessions,
  sessions_left,
  value_left_minor,
  session_value: paketUseValue(value_left_minor, sessions_left),
});

type Ending = Pick<LotRow, 'outlet_id' | 'expires_at'>;

/** The day that its receipt names. */
export const lastDayOf = (db: Db, { outlet_id, expires_at }: Ending): string | null =>
  expires_at && businessDate(db.get(outlets, outlet_id), expires_at);

/** Whether its last day is over where somebody wants to use it. */
export const isExpired = (db: Db, lot: Ending, at: string, here = lot.outlet_id): boolean =>
  hasLapsed(lastDayOf(db, lot), businessDate(db.get(outlets, here), at));

export const valueLeft = ({ contents }: Pick<LotRow, 'contents'>): number =>
  addAmounts(contents.map(({ value_left_minor }) => value_left_minor));

/** What the business keeps of a package that is given back. */
export const refundFee = (
  { refund, refund_fee_bp }: { refund?: string | null; refund_fee_bp?: number | null },
  value: number,
): number => (refund === 'remaining_minus_fee' ? mulDivHalfUp(value, refund_fee_bp ?? 0, 10_000) : 0);

/** As tills read them. */
export function lotsShown(db: Db, rows: readonly LotRow[], now: string): PaketLot[] {
  const customerOf = lookUp(db, customers, rows, ({ customer_id }) => customer_id);
  const overdrawn = new Set(
    db.list(paketMatters, { kind: 'overdrawn', settled_at: null }).map(({ lot_id }) => lot_id),
  );
  return rows.map(({ id, order_item_id: _line, ...row }) => ({
    ...row,
    lot_id: id,
    customer_name: customerOf(row.customer_id)?.name ?? '',
    status: row.status === 'active' && isExpired(db, row, now) ? 'expired' : row.status,
    last_day: lastDayOf(db, row),
    value_left_minor: valueLeft(row),
    open_overdraw: overdrawn.has(id),
  }));
}
