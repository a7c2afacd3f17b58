/*
 * Turns the summary of a closed shift into the bytes of a printed slip. `renderZReport` sets the
 * order on paper: heading, times, sales, payments, cash, other money, further sections, cut. The
 * helpers mostly return plain text with line breaks included, which `text` encodes; the heading
 * and the cash block return bytes, the latter because it switches to bold. Amounts come from the
 * summary, apart from a few rows that shared helpers derive from it.
 */
import { formatNumber } from '@meradin/domain/money/formatIDR';
import type { ZReportSummary } from '../../../api/shift/shiftReports';
import type { AppLang } from '../../../i18n/lang';
import { printTaxLabel } from '../../../i18n/taxLabels';
import { type Translate, translate } from '../../../i18n/translate';
import {
  bold,
  concat,
  cutPaper,
  init,
  lineFeed,
  rowLine,
  separatorLine,
  text,
  wrapText,
} from '../../../printer/escpos';
import { printedMethodLabel } from '../../../printer/slips/renderReceipt';
import { slipTime } from '../../../printer/slips/slipTime';
import { zCashState } from '../../cashCount';
import { refundedCharges, tipsKept } from '../../running/refundedCharges';
import { besideSalesRows } from '../../sections/besideSales';
import { shiftSections } from '../../sections/shiftSections';
import { expectedCashLines, slipHeading, varianceLine } from '../../sections/slipParts';
import { taxCodeRows } from '../../sections/taxCodeRows';
import { reconciliationRows } from './reconciliationRows';
import { noPaymentsKey, tenderLinesUnderRails } from './tenderLines';

/**
 * What the slip needs beyond the language's texts. `cashierName` may differ from the name of
 * whoever closed the shift, which comes with the summary.
 */
export interface ZReportSlipInput {
  tenantName: string;
  outletName: string;
  cashierName: string;
  summary: ZReportSummary;
  /** The server has yet to make the real one. */
  provisional?: boolean | undefined;
  reprint?: boolean | undefined;
  /** The business day, where it is known; the headline of what is shared names it. */
  day?: string | undefined;
  /** Of the outlet's clock, in minutes; the device's without it. */
  utcOffset?: number | undefined;
  lang: AppLang;
}

/** What a shift has sold, how it was paid, and whether the drawer agrees. The language's texts must be loaded. */
export function renderZReport(input: ZReportSlipInput): Uint8Array {
  const { summary, lang } = input;
  // Bound to the slip's language, which need not be that of the screen.
  const t: Translate = (key, params) => translate(key, lang, params);
  const labelOf = (method: string) => printedMethodLabel(lang, method);
  // Made before the rest, since its being empty decides whether a separator is printed for it.
  const recon = reconciliationRows(summary.noncash_reconciliation, labelOf, t);
  return concat(
    init(),
    heading(input, t),
    text(about(input, t) + separatorLine() + sales(summary, lang, t) + separatorLine()),
    text(tenders(summary, labelOf, t) + separatorLine()),
    cash(summary, t),
    text(recon && separatorLine() + recon),
    ...shiftSections.map((section) => text(ownBlock(section(summary, { t, lang, labelOf })))),
    lineFeed(3),
    cutPaper(),
  );
}

/**
 * An empty section stays empty, so no separator is left standing with nothing below it.
 */
const ownBlock = (lines: string) => lines && separatorLine() + lines;

function heading({ tenantName, outletName, summary, provisional, reprint }: ZReportSlipInput, t: Translate) {
  // A slip can be both a copy and provisional, and then carries both notes; one that does not
  // apply is false or undefined.
  const notes = [reprint && t('closeShift.z.copy'), provisional && t('closeShift.z.provisional')];
  const title = t(summary.is_end_of_day ? 'closeShift.z.titleEndOfDay' : 'closeShift.z.title');
  return slipHeading({ tenantName, outletName, title, notes });
}

function about({ summary, cashierName, utcOffset, lang }: ZReportSlipInput, t: Translate): string {
  // Both times go through the same offset, so opening and closing stand on one clock.
  const at = (time: string) => slipTime(new Date(time), lang, utcOffset);
  // Gets a line just when it is known and differs from the cashier's name.
  const closer = summary.closed_by_name;
  return [
    separatorLine(),
    rowLine(t('closeShift.z.cashier'), cashierName),
    rowLine(t('closeShift.z.opened'), at(summary.opened_at)),
    rowLine(t('closeShift.z.closed'), at(summary.closed_at)),
    // A difference is asked of whoever counted.
    ...(closer && closer !== cashierName ? [rowLine(t('closeShift.z.closedBy'), closer)] : []),
  ].join('');
}

/**
 * Builds the rows from gross to total, then the counted events, the sums beside the sales and the
 * day's figure. Reductions are negated here, so discounts of 5 000 print as a negative amount.
 */
function sales(z: ZReportSummary, lang: AppLang, t: Translate): string {
  const taxes = taxCodeRows(z.taxes, z.tax_by_code);
  // The third value keeps a row on the slip at 0, as for gross, net and total. Other rows vanish
  // at 0, including a negated one, because -0 equals 0 in the comparison below.
  const rows: [label: string, amount: number, isAlwaysShown?: boolean][] = [
    [t('closeShift.z.gross'), z.gross_sales, true],
    [t('closeShift.z.discounts'), -z.discounts],
    [t('closeShift.z.refunds'), -z.refund_pretax],
    [t('closeShift.z.net'), z.net_sales_pretax, true],
    ...taxes.map(({ code, amount }): [string, number] => [
      code ? printTaxLabel(code, lang) : t('closeShift.z.taxes'),
      amount,
    ]),
    [t('closeShift.z.service'), z.service_charges],
    [t('closeShift.z.delivery'), z.delivery_fees],
    [t('closeShift.z.tips'), tipsKept(z)],
    [t('closeShift.z.rounding'), z.rounding],
    refundedCharges(z, t),
    [t('closeShift.z.total'), z.net_sales, true],
  ];
  // Here the count decides, not the amount: one void worth 0 still gets its line.
  const counts: [key: string, count: number, amount: number][] = [
    ['closeShift.z.voidsTpl', z.void_count, z.void_amount],
    ['closeShift.z.refundCountTpl', z.refund_count, z.refund_amount],
  ];
  // `flatMap` lets a row answer with an empty list to leave itself out.
  return [
    ...rows.flatMap(([label, amount, isAlwaysShown]) =>
      amount !== 0 || isAlwaysShown ? rowLine(label, formatNumber(amount)) : [],
    ),
    ...counts.flatMap(([key, count, amount]) =>
      count > 0 ? rowLine(t(key, { count }), formatNumber(amount)) : [],
    ),
    ...besideSalesRows(z).map(([key, amount]) => rowLine(t(key), formatNumber(amount))),
    ...(z.day
      ? [rowLine(t('closeShift.z.dayTpl', { n: z.day.shift_count }), formatNumber(z.day.net_sales))]
      : []),
  ].join('');
}

function tenders(summary: ZReportSummary, labelOf: (method: string) => string, t: Translate): string {
  // Methods that came out at 0 are dropped first, so a shift with nothing but zeros gets the
  // sentence about no payments.
  const lines = tenderLinesUnderRails(summary).filter(({ amount }) => amount !== 0);
  if (lines.length === 0) return `${t(noPaymentsKey(summary))}\n`;
  // A line under a rail is marked with a dot. Its own name goes before the label of the method,
  // which fills in when there is none.
  return lines
    .map(({ method, name, amount, underRail }) =>
      rowLine(`${underRail ? '· ' : ''}${name ?? labelOf(method)}`, formatNumber(amount)),
    )
    .join('');
}

function cash(summary: ZReportSummary, t: Translate): Uint8Array {
  // The lines for the expected cash need the cash sales as a field of their own; a shift without
  // cash payments has no such entry and counts as 0.
  const expected = { ...summary, cash_sales: summary.payment_breakdown.cash ?? 0 };
  const rows = expectedCashLines(expected, t);
  const uncounted = tanpaTunaiPrintLines(summary, t);
  // Without a count there is no difference to print, so the variance line is left out and the
  // words stand in its place.
  if (uncounted) return text(rows + uncounted);
  const counted = rowLine(t('closeShift.row.counted'), formatNumber(summary.counted_cash));
  // Bold has to be switched off again, or the printer would go on with it through the sections
  // that follow.
  return concat(text(rows + counted), bold(true), text(varianceLine(summary.variance, t)), bold(false));
}

/** In the place of the count; null when the drawer was counted. */
function tanpaTunaiPrintLines(summary: ZReportSummary, t: Translate): string | null {
  // Beyond a counted drawer there are two cases: one prints that there was no cash to count, the
  // other that the count is missing.
  const state = zCashState(summary);
  if (state === 'counted') return null;
  const label = t('closeShift.row.counted');
  // These are whole sentences that may be wider than the paper, unlike the short label and value
  // of a `rowLine`.
  const wrapped = (words: string) => wrapText(words).map((line) => `${line}\n`);
  if (state === 'tanpaTunai') {
    return [rowLine(label, t('closeShift.z.countedNone')), ...wrapped(t('closeShift.z.cashless'))].join('');
  }
  // With no count, the sentence names the cash that should be in the drawer.
  const amount = formatNumber(summary.expected_cash);
  return [
    rowLine(label, t('closeShift.z.notCounted')),
    ...wrapped(t('closeShift.z.uncountedTpl', { amount })),
  ].join('');
}
