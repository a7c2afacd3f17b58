import type { StaffSales } from '@meradin/wire/reports/dashboard';
import type { Translate } from '../../i18n/translate';
import { elapsedShort } from '../../kit/format/orderAge';

interface Reader {
  /** What all of them took. */
  total: number;
  /** What the days before are called; nothing where there is nothing to compare. */
  before: string;
  amount: (amount: number) => string;
  t: Translate;
}

/** Whole percent more or less than before; null where there is nothing to compare. */
export const changeInPercent = (now: number, before: number): number | null =>
  before > 0 ? Math.max(-100, Math.round((100 * (now - before)) / before)) : null;

/** By so many percent somebody sells less before an owner should ask. */
const FALL_WORTH_A_LOOK = 10;

/** Somebody who sells clearly less than before, or gave money back. */
export const isWorthALook = ({
  paid_minor,
  previous_paid_minor,
  refund_count,
}: Pick<StaffSales, 'paid_minor' | 'previous_paid_minor' | 'refund_count'>): boolean =>
  refund_count > 0 || (changeInPercent(paid_minor, previous_paid_minor) ?? 0) <= -FALL_WORTH_A_LOOK;

export const percentOf = (part: number, whole: number) =>
  Math.min(100, Math.max(0, Math.round((100 * part) / whole)));

/** How somebody's sum came about. What says nothing is left out. */
export function staffFacts(row: StaffSales, { total, before, amount, t }: Reader): [string, string][] {
  const { orders_count, paid_minor, refund_count, refund_minor, serving_seconds } = row;
  const sold = paid_minor + refund_minor;
  const refunds = { n: refund_count, amount: amount(refund_minor) };
  const facts: ([string, string] | false)[] = [
    // On a day on which more went back than was sold, nobody has a part of it.
    total > 0 && [t('dasbor.staff.share'), `${percentOf(paid_minor, total)}%`],
    [t('ops.reports.kpi.transactions'), String(orders_count)],
    // Of the sales as they were, like the average of all.
    orders_count > 0 && [t('dasbor.average'), amount(Math.round(sold / orders_count))],
    serving_seconds !== null && [
      t('dasbor.staff.serving'),
      elapsedShort(Math.round(serving_seconds / 60), t),
    ],
    [t('ops.reports.kpi.net'), amount(row.net_sales_minor)],
    row.discount_minor > 0 && [t('ops.reports.kpi.discountShort'), amount(row.discount_minor)],
    refund_count > 0 && [
      t('ops.reports.kpi.refund'),
      sold > 0
        ? t('dasbor.staff.refundTpl', { ...refunds, share: percentOf(refund_minor, sold) })
        : [t('dasbor.timesTpl', refunds), refunds.amount].join(', '),
    ],
    before !== '' && [before, amount(row.previous_paid_minor)],
  ];
  return facts.filter((fact) => fact !== false);
}
