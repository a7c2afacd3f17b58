import { addAmounts } from '@meradin/domain/money/amounts';
import { lineGrossMinor } from '@meradin/domain/money/lineTotals';
import type { Db } from '../core/store/store.ts';
import { type OrderItemRow, orderItems } from './rows.ts';

/** What the line costs by its price, before discounts. */
export const grossOf = ({ unit_price_minor, quantity, line_add_on_minor = 0 }: OrderItemRow): number =>
  lineGrossMinor(unit_price_minor, quantity) + line_add_on_minor;

/** When a guest asked for it, which may be a while before it was sent. */
export const orderedAt = ({ batch_sent_at, ordered_ago_s = 0 }: OrderItemRow): string =>
  new Date(Date.parse(batch_sent_at) - ordered_ago_s * 1000).toISOString();

export const isStanding = ({ kitchen_state }: OrderItemRow): boolean => kitchen_state !== 'cancelled';

/** What stands on a bill, or on several: all but what was cancelled. */
export const standingLines = (db: Db, order_id: string | string[]): OrderItemRow[] =>
  db.list(orderItems, { order_id }).filter(isStanding);

/** Played time, priced by its session. */
export const isTime = ({ line_kind = 'item' }: OrderItemRow): boolean => line_kind !== 'item';

/** What the standing lines still bear of a discount that guests share. */
export const sharedDiscount = (lines: readonly OrderItemRow[]): number =>
  addAmounts(lines.filter(isStanding).map(({ split_discount_share = 0 }) => split_discount_share));

/** Quantities travel as decimal text, in millionths at the finest. */
export const quantityText = (quantity: number): string => String(Number(quantity.toFixed(6)));
