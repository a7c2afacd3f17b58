import { addAmounts, type MoneyMinor } from '../money/amounts.ts';
import { waysThat } from '../money/waysToPay.ts';
import { isSalesPlatform } from '../outlet/salesPlatforms.ts';

/** What pays a bill without any money coming in: it came before, is still owed, or was given away. */
export const NO_MONEY: readonly string[] = waysThat(({ is }) => is !== 'money');

/**
 * Money that whoever stands at the till has taken. What came by a code is at the server, whatever a till says of it: it
 * was booked, or goes back from there. What a platform's guests have paid is with the platform.
 */
export const isTakenAtTill = (method: string): boolean =>
  method !== 'qris_dynamic' && !isSalesPlatform(method) && !NO_MONEY.includes(method);

/** The money that came in during a shift, less what went back. */
export function moneyInShift(report: {
  payment_breakdown: Readonly<Record<string, MoneyMinor>>;
  saldo?: { cashed_out?: MoneyMinor | undefined } | undefined;
}): MoneyMinor {
  const paid = Object.entries(report.payment_breakdown).filter(([method]) => !NO_MONEY.includes(method));
  return addAmounts(paid.map(([, amount]) => amount)) - (report.saldo?.cashed_out ?? 0);
}
