/*
 * Builds the printer bytes of the slip that goes with a cash drawer from one cashier to the next.
 * The order of the parts is the order on paper: heading, people and times, cash, open bills,
 * signatures, then feed and cut. The helpers return either text rows or finished bytes, and concat
 * joins them all into one job. Printer modes such as bold and centring last until they are
 * switched back, so a helper that sets one also ends it.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { formatNumber } from '@meradin/domain/money/formatIDR';
import type { HandoverReport } from '@meradin/wire/shift/shiftReports';
import type { AppLang } from '../../i18n/lang';
import { type Translate, translate } from '../../i18n/translate';
import {
  alignCenter,
  alignLeft,
  bold,
  concat,
  cutPaper,
  init,
  lineFeed,
  rowLine,
  separatorLine,
  text,
} from '../../printer/escpos';
import { slipTime } from '../../printer/slips/slipTime';
import { BLIND_MASK_PRINT } from '../cashCount';
import { expectedCashLines, slipHeading, varianceLine } from '../sections/slipParts';

export interface HandoverSlipInput {
  tenantName: string;
  outletName: string;
  report: HandoverReport;
  /** Whoever has yet to count the drawer must not read here what it should hold. */
  hideExpectedCash?: boolean | undefined;
  /** Of the outlet's clock, in minutes. */
  utcOffset: number;
  lang: AppLang;
}

/** With what one cashier hands the drawer to the next, and room for both to sign. */
export function renderHandoverSlip(input: HandoverSlipInput): Uint8Array {
  const { tenantName, outletName, report, lang } = input;
  const t: Translate = (key, params) => translate(key, lang, params);
  const { open_bills: bills = [], approved_by: approver } = report;
  // The sum covers every open bill, while rows of their own go just to bills with rented time
  // running. With bills of 20.000, 30.000 and 50.000, the last one playing, the slip says 3 bills
  // and 100.000, then one row of 50.000 that is already part of the 100.000.
  const due = addAmounts(bills.map(({ due_minor }) => due_minor));
  return concat(
    init(),
    slipHeading({ tenantName, outletName, title: t('handoverReport.slipTitle') }),
    text(separatorLine() + about(input, t) + separatorLine()),
    cash(input, t),
    text(separatorLine()),
    text(
      bills.length > 0
        ? rowLine(t('handoverReport.billsTpl', { n: bills.length }), formatNumber(due)) +
            bills
              .flatMap(({ playing, due_minor }) =>
                playing
                  ? rowLine(t('rental.shift.playingTpl', { units: playing }), formatNumber(due_minor))
                  : [],
              )
              .join('') +
            separatorLine()
        : '',
    ),
    signBlock(t('handoverReport.gives'), report.handed_by),
    signBlock(t('handoverReport.takes'), report.taken_by),
    approver ? signBlock(t('handoverReport.approves'), approver) : text(''),
    lineFeed(3),
    cutPaper(),
  );
}

function about({ report, utcOffset, lang }: HandoverSlipInput, t: Translate): string {
  const at = (time: string) => slipTime(new Date(time), lang, utcOffset);
  // Whether the shift is closed changes the label of the last row, not its time: that is as_of in
  // both cases.
  return [
    rowLine(t('handoverReport.from'), report.handed_by),
    report.taken_by ? rowLine(t('handoverReport.to'), report.taken_by) : '',
    rowLine(t('handoverReport.began'), at(report.opened_at)),
    rowLine(t(report.closed_at ? 'handoverReport.handed' : 'handoverReport.asOf'), at(report.as_of)),
  ].join('');
}

function cash({ report, hideExpectedCash }: HandoverSlipInput, t: Translate): Uint8Array {
  const { counted_cash: counted, expected_cash, payment_breakdown } = report;
  // The report has no cash_sales of its own, so they come from the payments; a shift without any
  // cash payment counts as 0. It is a function so that the masked slip never builds these rows.
  const expected = () => expectedCashLines({ ...report, cash_sales: payment_breakdown.cash ?? 0 }, t);
  // Compared with undefined because 0 is a real count: an empty drawer still gets its difference.
  // Once there is a count, the expected sum is printed even if hideExpectedCash is set.
  if (counted !== undefined) {
    return concat(
      text(expected() + rowLine(t('closeShift.row.counted'), formatNumber(counted))),
      bold(true),
      text(varianceLine(counted - expected_cash, t)),
      bold(false),
    );
  }
  if (!hideExpectedCash) return text(expected());
  // The float may be read, but the rows that lead from it to the expected sum are left out along
  // with the sum.
  return text(
    rowLine(t('closeShift.row.opening'), formatNumber(report.opening_float)) +
      rowLine(t('closeShift.row.expected'), BLIND_MASK_PRINT),
  );
}

/**
 * 28 characters wide. It is printed centred, and signBlock goes back to the left afterwards, or
 * the name row of the next block would be centred as well.
 */
const SIGNATURE = `( ${'.'.repeat(24)} )`;

/** A name that isn't known yet is written by hand. */
const signBlock = (role: string, name = ''): Uint8Array =>
  concat(
    text(`${rowLine(role, name.trim() || '_'.repeat(12))}\n\n\n`),
    alignCenter(),
    text(`${SIGNATURE}\n\n`),
    alignLeft(),
  );
