/*
 * Turns the rows of closed shifts into what the history shows: list entries, a verdict for one
 * drawer, and totals. Nothing here keeps state or changes its input. Verdict and totals share one
 * rule: a shift that was closed automatically has no counted drawer, so its variance is never read
 * as missing or extra cash.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import type { ZHistoryRow } from '@meradin/wire/shift/shiftHistory';
import type { Translate } from '../../i18n/translate';
import { fmtIDR } from '../../kit/format/money';
import { taxCodeRows } from '../../shift/sections/taxCodeRows';

/**
 * Keys have to be unique across both kinds in one list: a day uses its date and a shift its id.
 */
export type HistoryEntry =
  | { kind: 'day'; key: string; day: string; count: number; received: number }
  | { kind: 'shift'; key: string; shift: ZHistoryRow };

/** Each day with its shifts below it. */
export function historyEntries(rows: readonly ZHistoryRow[]): HistoryEntry[] {
  // A set keeps the order of first appearance, so days follow the order of the rows and nothing is
  // sorted here. Shifts of one day are gathered even if they do not stand next to each other.
  const days = [...new Set(rows.map(({ business_date }) => business_date))];
  return days.flatMap((day) => {
    const ofDay = rows.filter(({ business_date }) => business_date === day);
    const received = addAmounts(ofDay.map(({ received_minor }) => received_minor));
    return [
      { kind: 'day' as const, key: day, day, count: ofDay.length, received },
      ...ofDay.map((shift) => ({ kind: 'shift' as const, key: shift.shift_id, shift })),
    ];
  });
}

export interface Verdict {
  words: string;
  tone: 'green' | 'rose' | 'gold' | 'steel';
}

/** Whether the drawer held what it should. */
export function drawerVerdict({ auto_closed, variance_minor: variance }: ZHistoryRow, t: Translate): Verdict {
  // Has to come before the variance is looked at: an uncounted shift can carry −50.000, which
  // would otherwise read as a shortage.
  if (auto_closed) return { words: t('phone.bisnis.zreport.notCounted'), tone: 'steel' };
  if (variance === 0) return { words: t('phone.bisnis.zreport.variance.exact'), tone: 'green' };
  // The words say short or over, so the amount goes in without its sign: −2.000 becomes “Kurang Rp
  // 2.000”.
  const amount = fmtIDR(Math.abs(variance));
  return variance < 0
    ? { words: t('phone.bisnis.zreport.month.shortTpl', { amount }), tone: 'rose' }
    : { words: t('phone.bisnis.zreport.month.overTpl', { amount }), tone: 'gold' };
}

/**
 * Money is added over all rows, including shifts closed automatically; only the drawer figures
 * leave those out. Shortages and surpluses are added apart, so −5.000, 5.000 and −1.000 give 6.000
 * short and 5.000 over. `short` is negated to come out as a positive amount.
 */
export function totalsOf(rows: readonly ZHistoryRow[]) {
  const sum = (pick: (row: ZHistoryRow) => number) => addAmounts(rows.map(pick));
  const counted = rows.filter(({ auto_closed }) => !auto_closed).map(({ variance_minor }) => variance_minor);
  return {
    received: sum(({ received_minor }) => received_minor),
    sales: sum(({ total_sales_minor }) => total_sales_minor),
    net: sum(({ net_pretax_minor }) => net_pretax_minor),
    taxes: taxCodeRows(
      sum(({ taxes_minor }) => taxes_minor),
      taxesOf(rows),
    ),
    tips: sum(({ tips_minor }) => tips_minor),
    deliveryFees: sum(({ delivery_fees_minor }) => delivery_fees_minor),
    short: -addAmounts(counted.filter((variance) => variance < 0)),
    over: addAmounts(counted.filter((variance) => variance > 0)),
    uncounted: rows.length - counted.length,
  };
}

/** Rows that were kept by an earlier version only know the sum. */
function taxesOf(rows: readonly ZHistoryRow[]): Record<string, number> {
  const sums: Record<string, number> = {};
  for (const [code, amount] of rows.flatMap((row) => Object.entries<number>(row.tax_by_code ?? {}))) {
    // The first amount of a code starts from 0. A row without `tax_by_code` adds nothing here,
    // though its tax is still in the sum that `totalsOf` passes along.
    sums[code] = (sums[code] ?? 0) + amount;
  }
  return sums;
}

/** Who has worked, by the name that they go by now. */
export const cashiersOf = (rows: readonly ZHistoryRow[]): [id: string, name: string][] => [
  ...new Map(
    rows.map(({ cashier_user_id, cashier_display_name }) => [cashier_user_id, cashier_display_name]),
  ),
];
