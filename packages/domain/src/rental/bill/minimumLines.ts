import type { RentalPriceResult, RentalTerms } from '../types.ts';
import { rentalMinSpendShortfall } from './minSpend.ts';

/** A session whose time stands on a bill, or would now. */
export interface MinimumSession {
  id: string;
  minSpend: RentalTerms['minSpend'];
  activeSeconds: number;
  timeNet: number;
  timeTax: number;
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

/** What guests still owe to the minimum of their units. Food counts once, however many units share the bill. */
export function rentalMinimumLines(
  sessions: readonly MinimumSession[],
  food: { net: number; tax: number },
): MinimumLine[] {
  let left = food;
  return sessions.flatMap(({ id, minSpend, activeSeconds, timeNet, timeTax, pajakHiburanBp: bp, paid }) => {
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
