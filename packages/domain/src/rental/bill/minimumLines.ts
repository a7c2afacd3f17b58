import { addAmounts } from '../../money/amounts.ts';
import { applyPercentBp } from '../../money/percent.ts';
import type { RentalPriceResult, RentalTerms } from '../types.ts';
import { rentalMinSpendShortfall } from './minSpend.ts';

/** A session whose time stands on a bill, or would now. */
export interface MinimumSession {
  id: string;
  minSpend: RentalTerms['minSpend'];
  activeSeconds: number;
  timeNet: number;
  timeTax: number;
  /** What hours that were paid ahead were worth, without the tax that was paid with them. */
  prepaidNet?: number;
  pajakHiburanBp: number;
  /** What guests who have left paid to reach the minimum. */
  paid?: { net: number; tax: number };
}

export interface MinimumLine {
  sessionId: string;
  bp: number;
  net: number;
  tax: number;
}

/** How long guests played as far as they pay for it: a second into the next hour doesn't begin it where that is free. */
export const secondsForMinimum = ({
  activeSeconds,
  billedMinutes,
  packageMinutesCovered,
}: Pick<RentalPriceResult, 'activeSeconds' | 'billedMinutes' | 'packageMinutesCovered'>): number =>
  Math.min(activeSeconds, (billedMinutes + packageMinutesCovered) * 60);

export const prepaidWorth = ({ kuotaUsed }: Pick<RentalPriceResult, 'kuotaUsed'>): number =>
  addAmounts(kuotaUsed.map(({ value }) => value));

/** What guests still owe to the minimum of their units. Food counts once, however many units share the bill. */
export function rentalMinimumLines(
  sessions: readonly MinimumSession[],
  food: { net: number; tax: number },
): MinimumLine[] {
  let left = food;
  return sessions.flatMap((session) => {
    const { id, minSpend, activeSeconds, prepaidNet = 0, pajakHiburanBp: bp, paid } = session;
    const timeNet = session.timeNet + prepaidNet;
    const timeTax = session.timeTax + applyPercentBp(prepaidNet, bp);
    if (!minSpend || minSpend.amount <= 0) return [];
    const { required, shortfallNet, shortfallTax } = rentalMinSpendShortfall({
      activeSeconds,
      ...minSpend,
      timeNet,
      timeTax,
      fnbNet: left.net,
      fnbTax: left.tax,
      pajakHiburanBp: bp,
    });
    const needed = Math.max(0, required - timeNet - (minSpend.nett ? timeTax : 0));
    const worth = left.net + (minSpend.nett ? left.tax : 0);
    const share = worth > 0 ? Math.min(1, needed / worth) : 0;
    left = { net: Math.round(left.net * (1 - share)), tax: Math.round(left.tax * (1 - share)) };
    const net = shortfallNet - (paid?.net ?? 0);
    const tax = Math.max(0, shortfallTax - (paid?.tax ?? 0));
    return net > 0 ? [{ sessionId: id, bp, net, tax }] : [];
  });
}
