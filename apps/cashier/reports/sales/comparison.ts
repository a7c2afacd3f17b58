/*
 * Compares a figure of the sales summary with the same figure of the period before and words the
 * result as a short line with a tone. A table says for each figure how it is read, whether it is
 * money and whether more of it is bad. compareFigure looks the figure up, settles how much may be
 * said, and leaves the wording to deltaLine. No line comes back where there is nothing to compare.
 */
import type { SalesReport, SalesSummary } from '@meradin/wire/reports/salesReports';
import type { AppLang } from '../../i18n/lang';
import type { Translate } from '../../i18n/translate';
import { fmtCount } from '../../kit/format/count';
import { fmtIDR } from '../../kit/format/money';
import { formatPercent1 } from '../../kit/format/percent';
import type { ComparisonLine } from '../cards/Comparison';
import { refundedMoney, totalReceived } from './salesFigures';

export type SalesFigure =
  'received' | 'transactions' | 'guests' | 'average' | 'net' | 'items' | 'discount' | 'refund' | 'void';

interface Compared {
  /**
   * Takes one summary, so the same reader serves the current period and the one before.
   */
  read: (summary: SalesSummary) => number;
  isMoney?: boolean;
  /** More of it is no good news. */
  isBad?: boolean;
}

/**
 * The record type demands an entry for each name in SalesFigure: a new figure doesn't compile
 * until it is described here.
 */
const FIGURES: Record<SalesFigure, Compared> = {
  received: { read: totalReceived, isMoney: true },
  transactions: { read: ({ transactions_count }) => transactions_count },
  guests: { read: ({ guest_count }) => guest_count },
  average: { read: ({ average_ticket_minor }) => average_ticket_minor, isMoney: true },
  net: { read: ({ net_sales_minor }) => net_sales_minor, isMoney: true },
  items: { read: ({ items_sold }) => items_sold },
  discount: { read: ({ discount_total_minor }) => discount_total_minor, isMoney: true, isBad: true },
  refund: { read: refundedMoney, isMoney: true, isBad: true },
  void: { read: ({ void_count }) => void_count, isBad: true },
};

export const isMoneyFigure = (figure: SalesFigure): boolean => FIGURES[figure].isMoney === true;
export const figureOf = (summary: SalesSummary, figure: SalesFigure): number => FIGURES[figure].read(summary);

type Periods = Pick<SalesReport, 'summary' | 'previous_period'>;

/**
 * A missing earlier period gives undefined, which isn't 0, so it doesn't count as empty;
 * compareFigure has already returned by then.
 */
const previousIsEmpty = (earlier: SalesReport['previous_period']): boolean =>
  earlier?.summary.transactions_count === 0;

/** "quiet" says nothing, "new" that there was nothing before. */
type DeltaRole = 'normal' | 'quiet' | 'new';

/** Where nothing had been sold before, one figure says so: eight lines of it would say nothing more. */
const roleOf = ({ previous_period }: Periods, figure: SalesFigure): DeltaRole => {
  if (!previousIsEmpty(previous_period)) return 'normal';
  return figure === 'received' ? 'new' : 'quiet';
};

interface DeltaOptions {
  money: boolean;
  role: DeltaRole;
  /**
   * Whether a rise is good news. It turns the tone but not the arrow, which follows the number
   * alone.
   */
  upGood: boolean;
  lang: AppLang;
  t: Translate;
}

/** Below this many percent, a figure counts as unchanged. */
const SAME_PERCENT = 0.5;

/**
 * The checks run from the special cases to the percentage, and their order matters: by the time of
 * the division, "before" is above zero.
 */
function deltaLine(
  now: number,
  before: number,
  { money, role, upGood, lang, t }: DeltaOptions,
): ComparisonLine | null {
  if (role === 'quiet') return null;
  // Nothing, and nothing before: there is no more to say on somebody's first day.
  if (now === 0 && before === 0 && role === 'new') return null;
  if (now === 0 && before === 0) return { text: t('ops.reports.delta.same'), tone: 'flat' };
  if (before === 0 && role === 'new') return { text: t('ops.reports.delta.new'), tone: 'flat' };
  const value = money ? moneyText(before) : fmtCount(before);
  // A rise in sales gives "up". A rise in discounts gives "down", though its arrow points upwards,
  // and a fall in discounts gives "up".
  const toneOf = (rose: boolean) => (rose === upGood ? 'up' : 'down');
  // No percentage can be given on a base of zero, and on a negative one its sign would be
  // reversed. So only the earlier value is named, and the tone tells the direction.
  if (before <= 0) {
    const tone = now === before ? 'flat' : toneOf(now > before);
    return { text: t('ops.reports.delta.previous', { value }), tone };
  }
  // From 1000 to 1200 is a rise of 20 percent. From 1000 to 1004 is 0.4, within the limit, and so
  // reads as unchanged; exactly 0.5 does too.
  const percent = ((now - before) / before) * 100;
  if (Math.abs(percent) <= SAME_PERCENT) {
    return { text: t('ops.reports.delta.sameFrom', { value }), tone: 'flat' };
  }
  const rose = percent > 0;
  const from = t('ops.reports.delta.from', { value });
  return {
    text: `${rose ? '↑' : '↓'} ${formatPercent1(Math.abs(percent), lang)} ${from}`,
    tone: toneOf(rose),
  };
}

/** A figure beside the same days before. */
export function compareFigure(
  report: Periods,
  figure: SalesFigure,
  lang: AppLang,
  t: Translate,
): ComparisonLine | null {
  const earlier = report.previous_period;
  if (!earlier) return null;
  // Flags that the table leaves out count as false: a plain number of which more is good.
  const { read, isMoney = false, isBad = false } = FIGURES[figure];
  const role = roleOf(report, figure);
  return deltaLine(read(report.summary), read(earlier.summary), {
    money: isMoney,
    role,
    upGood: !isBad,
    lang,
    t,
  });
}

/**
 * Defined below its use, which works because deltaLine reads it only when called, after the module
 * has been loaded.
 */
const moneyText = (amount: number) => (amount < 0 ? `−${fmtIDR(-amount)}` : fmtIDR(amount));
