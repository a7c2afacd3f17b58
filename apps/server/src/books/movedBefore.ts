import type { Db } from '../core/store/store.ts';
import { oncePerSpan } from '../reports/oncePerSpan.ts';
import { placesOf, type SalesSpan } from '../reports/soldWithin.ts';
import { firstLook, type Look } from '../shift/firstLook.ts';
import { seenCash } from '../shift/lateSales.ts';
import { drawerModeOf, moneyOf } from '../shift/shiftMoney.ts';
import { type ShiftRow, shifts } from '../shift/shiftRows.ts';
import { besideSales, COUNTED_AT } from './besideSales.ts';

/**
 * Cash that was booked in a shift though it had moved before that one's drawer was counted, by the ids of shifts: what
 * the last `count` before had found already, and what changed the drawer between that count and the `opening`.
 */
export type MovedBefore = Record<Look['by'], ReadonlyMap<string, number>>;

export const movedBefore = oncePerSpan((db, span): MovedBefore => {
  const sums = { count: new Map<string, number>(), opening: new Map<string, number>() };
  const add = ({ id, by }: Look, amount: number) => sums[by].set(id, (sums[by].get(id) ?? 0) + amount);
  for (const { look, amount } of lateSales(db, span)) add(look, amount);
  for (const { outlet_id, at, amount } of besideSales(db, span)) {
    const look = firstLook(db, outlet_id, at);
    if (look) add(look, amount);
  }
  return sums;
});

/** What counted drawers hold more than was written down, since wrong amounts were put right. */
export const CORRECTED = `
  SELECT shift_id, IIF(type = 'pay_in', -1, 1) * (counted_as_minor - amount) AS amount
  FROM till_movements WHERE counted_as_minor IS NOT NULL
  UNION ALL
  SELECT shift_id, -amount FROM mistaken_payments WHERE method = 'cash'
  UNION ALL
  SELECT p.shift_id, commission_minor + tips_minor FROM staff_payouts p JOIN shifts s ON s.id = p.shift_id
  WHERE voided_at > ${COUNTED_AT} AND paid_at >= s.opened_at`;

/** What a closed shift had written down as taken out of its drawer, until somebody said that it never was, or not all. */
export const undoneSince = (db: Db, { id, closed_at }: Pick<ShiftRow, 'id' | 'closed_at'>): number =>
  db.select<{ amount: number }>(
    `SELECT COALESCE(SUM(amount), 0) AS amount FROM (
      SELECT amount FROM till_movements WHERE shift_id = :id AND type = 'pay_out' AND voided_at > :closed_at
      UNION ALL SELECT amount FROM (${CORRECTED}) WHERE shift_id = :id
      UNION ALL SELECT amount_minor FROM expenses WHERE shift_id = :id AND voided_at > :closed_at
    )`,
    { id, closed_at },
  )[0]!.amount;

/** The report of a closed shift says whether it had any: after some years, nobody could look through all payments. */
const lateSales = (db: Db, span: SalesSpan) =>
  db
    .where(
      shifts,
      `outlet_id IN (SELECT value ->> 'id' FROM json_each(:places))
        AND (closed_at IS NULL OR figures ->> '$.late_sales' IS NOT NULL)`,
      { places: placesOf(span) },
    )
    .filter((shift) => drawerModeOf(shift) === 'counted')
    .flatMap((shift) => seenCash(moneyOf(db, shift)));
