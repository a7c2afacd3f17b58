/*
 * Builds parts of a shift's slip. The heading comes as printer bytes, because it switches
 * alignment, weight and size on the way; the expected cash and the variance come as text made with
 * `rowLine`. The drawer's figures are taken from `expectedCashTerms` as they are, and nothing is
 * summed again here.
 */
import { formatNumber } from '@meradin/domain/money/formatIDR';
import { expectedCashTerms } from '@meradin/domain/shift/drawerCount';
import type { Translate } from '../../i18n/translate';
import {
  alignCenter,
  alignLeft,
  bold,
  concat,
  doubleSize,
  receiptWidth,
  rowLine,
  text,
  wrapText,
} from '../../printer/escpos';
import { cashTermKey } from './shiftSections';

const centred = (words: string, columns?: number): string =>
  wrapText(words, columns)
    .map((row) => `${row}\n`)
    .join('');

/** Whose slip it is, and what for. */
export function slipHeading(head: {
  tenantName: string;
  outletName: string;
  title: string;
  /**
   * False and undefined are skipped, so a caller can write `condition && words`.
   */
  notes?: readonly (string | false | undefined)[];
}): Uint8Array {
  const { tenantName, outletName, notes = [] } = head;
  const place = outletName && outletName !== tenantName ? centred(outletName) : '';
  // Letters of double size take two columns, so the name wraps at half the width: 32 columns leave
  // 16. Size, weight and alignment are set back by the end, or the lines after the heading would
  // print the same way.
  return concat(
    alignCenter(),
    bold(true),
    doubleSize(true),
    text(centred(tenantName || outletName, Math.floor(receiptWidth() / 2))),
    doubleSize(false),
    text(place),
    text(centred(head.title)),
    bold(false),
    text(notes.map((note) => (note ? centred(note) : '')).join('')),
    alignLeft(),
  );
}

/** What the drawer should hold, and why. */
export function expectedCashLines(report: Parameters<typeof expectedCashTerms>[0], t: Translate): string {
  const terms = expectedCashTerms(report);
  // Opening, cash sales and the expected sum print even at 0. What went out is negated: 25,000
  // becomes -25,000.
  return [
    rowLine(t('closeShift.row.opening'), formatNumber(terms.opening)),
    rowLine(t('closeShift.row.cashSales'), formatNumber(terms.cashIn)),
    ...terms.named.map(([name, amount]) => rowLine(t(cashTermKey(name)), formatNumber(amount))),
    terms.otherIn ? rowLine(t('closeShift.row.otherIn'), formatNumber(terms.otherIn)) : '',
    terms.out ? rowLine(t('closeShift.row.out'), formatNumber(-terms.out)) : '',
    rowLine(t('closeShift.row.expected'), formatNumber(terms.expected)),
  ].join('');
}

export const varianceKey = (variance: number): string =>
  variance === 0
    ? 'closeShift.varianceExact'
    : variance < 0
      ? 'closeShift.varianceShort'
      : 'closeShift.varianceOver';

export const varianceLine = (variance: number, t: Translate): string =>
  rowLine(t(varianceKey(variance)), formatNumber(variance));
