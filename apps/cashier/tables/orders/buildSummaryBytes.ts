/*
 * Turns orders grouped by table into the printer bytes of one slip: a header, a block for each
 * table, then the count and sum of what is due. Groups and their orders are printed in the order
 * they arrive, so sorting is up to the caller.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import type { AppLang } from '../../i18n/lang';
import type { Translate } from '../../i18n/translate';
import { elapsedMins, elapsedShort } from '../../kit/format/orderAge';
import {
  alignCenter,
  alignLeft,
  bold,
  concat,
  cutPaper,
  formatRp,
  init,
  lineFeed,
  oneLine,
  receiptWidth,
  rowLine,
  separatorLine,
  text,
  truncate,
} from '../../printer/escpos';
import { slipTime } from '../../printer/slips/slipTime';
import type { TableOrders } from './ordersByTable';

interface OrdersSummary {
  tenantName: string;
  outletName: string;
  tables: readonly TableOrders[];
  printedAt: Date;
  t: Translate;
  lang: AppLang;
}

/** What is still open, for whoever goes from table to table with it. */
export function buildSummaryBytes(summary: OrdersSummary): Uint8Array {
  const { tables, printedAt, t } = summary;
  const width = receiptWidth();
  // The break is added after the cut, so a long text can't lose it and run into the next line.
  const line = (typed: string) => `${truncate(oneLine(typed), width)}\n`;
  // Equal names are printed once and empty ones dropped; if both are empty, the header leaves the
  // line out.
  const place = [...new Set([summary.tenantName, summary.outletName])].filter(Boolean).join(' — ');
  const all = tables.flatMap(({ orders }) => orders);

  // The age runs up to the print time: opened 65 minutes before, a table shows "1 j 5 mnt" in
  // Indonesian.
  const heading = ({ table, since, isUnsent }: TableOrders) =>
    [
      table
        ? t('tableOrders.print.tableHeader', { label: table.toUpperCase() })
        : t('tableOrders.print.noTableHeader'),
      `(${elapsedShort(elapsedMins(since, printedAt.getTime()), t)})`,
      isUnsent && t('tableOrders.print.unsentTag'),
    ]
      .filter(Boolean)
      .join(' ');
  // Empty parts go before the join, so a bill without a name leaves no dangling dot.
  const row = ({ number, items, name, due }: TableOrders['orders'][number]) =>
    rowLine(
      [number, t('tableOrders.print.itemsCount', { n: items }), name].filter(Boolean).join(' · '),
      formatRp(due),
    );

  // Bold and alignment stay on in the printer until they are switched, so each change has to be
  // set back before the next part.
  return concat(
    init(),
    alignCenter(),
    bold(true),
    text(line(t('tableOrders.print.title'))),
    bold(false),
    text(`${place && line(place)}${slipTime(printedAt, summary.lang)}\n`),
    alignLeft(),
    text(separatorLine()),
    ...(tables.length === 0 ? [text(line(t('tableOrders.print.empty')))] : []),
    ...tables.flatMap((group) => [
      bold(true),
      text(line(heading(group))),
      bold(false),
      text(`${group.orders.map(row).join('')}\n`),
    ]),
    text(separatorLine()),
    bold(true),
    text(
      rowLine(
        t('tableOrders.print.totalOrders', { n: all.length }),
        formatRp(addAmounts(all.map(({ due }) => due))),
      ),
    ),
    bold(false),
    alignCenter(),
    lineFeed(1),
    text(line(t('tableOrders.print.summaryOnly'))),
    alignLeft(),
    lineFeed(3),
    cutPaper(false),
  );
}
