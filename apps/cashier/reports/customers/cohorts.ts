import type { CustomerCohorts } from '@meradin/wire/reports/customerReports';

type Row = CustomerCohorts['rows'][number];

/** Of fewer people a percentage would say nothing. */
const FEWEST = 5;
export const cohortIsMeaningful = (size: number): boolean => size >= FEWEST;

export const identifiedPct = (
  cohorts: Pick<CustomerCohorts, 'identified_orders' | 'total_orders'>,
): number => (cohorts.total_orders > 0 ? (cohorts.identified_orders / cohorts.total_orders) * 100 : 0);

/** So many months have anybody in them. */
export const cohortWidth = (rows: readonly Pick<Row, 'active'>[]): number =>
  Math.max(1, ...rows.map(({ active }) => active.findLastIndex((count) => count > 0) + 1));

export const shareOf = ({ active, size }: Row, month: number): number =>
  size > 0 ? (active[month] ?? 0) / size : 0;

/** The share of new customers who came again in their next month; null as long as no such month is over. */
export function cameAgain(rows: readonly Pick<Row, 'active' | 'size'>[]): number | null {
  const finished = rows.filter(({ active }) => active.length > 2);
  const people = finished.reduce((sum, { size }) => sum + size, 0);
  return people > 0 ? finished.reduce((sum, { active }) => sum + active[1]!, 0) / people : null;
}
