import { addAmounts, type MoneyMinor } from '../money/amounts.ts';

/** The notes that a drawer is counted by, as people sort them. */
export const CASH_COUNT_DENOMS: readonly number[] = [100_000, 50_000, 20_000, 10_000, 5_000, 2_000, 1_000];

/** Loose change is counted as one amount, not by its coins. */
export const RECEH_DENOM_KEY = 'receh';

/** The number of pieces of each note, and the amount of the loose change. */
export type CashCount = Readonly<Record<string, number>>;

/** The cash of a count. */
export const denomSum = (count: CashCount): MoneyMinor =>
  addAmounts(
    Object.entries(count).map(([denom, counted]) => {
      const worth = denom === RECEH_DENOM_KEY ? 1 : Number(denom);
      return worth > 0 && Number.isFinite(worth) && counted > 0 ? worth * Math.floor(counted) : 0;
    }),
  );

/** An outlet without a threshold lets every difference pass; one of 0 none. */
export const closeNeedsManager = (variance: MoneyMinor, threshold: MoneyMinor | null | undefined): boolean =>
  variance !== 0 && typeof threshold === 'number' && Math.abs(variance) >= threshold;

/** A drawer of 0 is more often one that nobody has counted. */
export const zeroCountGuard = (close: {
  expected: MoneyMinor;
  counted: MoneyMinor;
  emptyConfirmed: boolean;
}): boolean => close.expected > 0 && close.counted === 0 && !close.emptyConfirmed;

/** `expected` is `opening` and `cashIn`, plus `named`, less `out`, plus `otherIn`. */
export interface ExpectedCashTerms {
  expected: MoneyMinor;
  opening: MoneyMinor;
  /** Sales in cash, less what went back to guests. */
  cashIn: MoneyMinor;
  /** What single subjects add or take off, each by its name. */
  named: readonly [name: string, amount: MoneyMinor][];
  out: MoneyMinor;
  otherIn: MoneyMinor;
}

/** Why the drawer should hold what it should. */
export function expectedCashTerms(report: {
  expected_cash: MoneyMinor;
  opening_float: MoneyMinor;
  cash_sales: MoneyMinor;
  /** What people put in and took out beside the sales; reports of earlier versions have only the difference. */
  cash_in?: MoneyMinor | undefined;
  cash_out?: MoneyMinor | undefined;
  /** Of `cash_sales`, what came for no goods, such as for an old debt. */
  cash_not_sold?: Readonly<Record<string, MoneyMinor>> | undefined;
  cash_terms?: Readonly<Record<string, MoneyMinor>> | undefined;
}): ExpectedCashTerms {
  const { expected_cash: expected, opening_float: opening, cash_in = 0, cash_out = 0 } = report;
  const notSold = Object.entries(report.cash_not_sold ?? {});
  const cashIn = report.cash_sales - addAmounts(notSold.map(([, amount]) => amount));
  const named = [...notSold, ...Object.entries(report.cash_terms ?? {})];
  const known = addAmounts([opening, cashIn, cash_in, -cash_out, ...named.map(([, amount]) => amount)]);
  const rest = expected - known;
  return {
    expected,
    opening,
    cashIn,
    named,
    out: cash_out + Math.max(0, -rest),
    otherIn: cash_in + Math.max(0, rest),
  };
}
