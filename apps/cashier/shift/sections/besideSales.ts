/*
 * Turns the `beside_sales` figures of a report into signed rows under text keys.
 */
import type { XReport } from '../../api/shift/shiftReports';

/** What lies between the sales and the money that came in. */
export function besideSalesRows({
  beside_sales,
}: Pick<XReport, 'beside_sales'>): [key: string, amount: number][] {
  if (!beside_sales) return [];
  const { ahead, used, debts, unpaid = 0, for_others = 0, by_others = 0 } = beside_sales;
  // What is used, unpaid or for others counts against the money, hence the minus.
  const rows: [string, number][] = [
    ['closeShift.beside.ahead', ahead],
    ['closeShift.beside.used', -used],
    ['closeShift.beside.debts', debts],
    ['closeShift.beside.unpaid', -unpaid],
    ['closeShift.beside.forOthers', -for_others],
    ['closeShift.beside.byOthers', by_others],
  ];
  // A negated 0 is -0, which equals 0 and goes too.
  return rows.filter(([, amount]) => amount !== 0);
}
