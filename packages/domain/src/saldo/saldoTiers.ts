import type { MoneyMinor } from '../money/amounts.ts';
import { mulDivFloor } from '../money/mulDiv.ts';

/** Top-ups from `fromMinor` on earn `percent` of the amount as bonus. */
export interface SaldoTier {
  fromMinor: MoneyMinor;
  percent: number;
}

export type SaldoTierFault =
  | 'tier_too_many'
  | 'tier_percent_range'
  | 'tier_below_minimum'
  | 'tier_threshold_order'
  | 'tier_percent_order';

const MAX_TIERS = 10;

export function saldoBonus(amount: MoneyMinor, tiers: readonly SaldoTier[]): MoneyMinor {
  const reached = tiers.filter((tier) => tier.fromMinor <= amount);
  const highest = reached.sort((a, b) => b.fromMinor - a.fromMinor)[0];
  return highest ? mulDivFloor(amount, highest.percent, 100) : 0;
}

/** The first fault of a list of tiers, "" when it has none. */
export function validateSaldoTiers(tiers: readonly SaldoTier[], minimum: MoneyMinor): SaldoTierFault | '' {
  if (tiers.length > MAX_TIERS) return 'tier_too_many';
  for (const [index, { fromMinor, percent }] of tiers.entries()) {
    const previous = tiers[index - 1];
    if (percent < 1 || percent > 100) return 'tier_percent_range';
    if (fromMinor < minimum) return 'tier_below_minimum';
    if (previous && fromMinor <= previous.fromMinor) return 'tier_threshold_order';
    if (previous && percent <= previous.percent) return 'tier_percent_order';
  }
  return '';
}

/** The largest top-up that fits under the maximum balance together with its bonus. */
export function saldoMaxTopUp(
  balance: MoneyMinor,
  maxBalance: MoneyMinor,
  tiers: readonly SaldoTier[],
): MoneyMinor {
  const room = maxBalance - balance;
  if (room <= 0) return 0;
  const bands = [{ fromMinor: 0, percent: 0 }, ...tiers];
  const largest = bands.map(({ fromMinor, percent }, index) => {
    // The bonus is rounded down, so an amount fits while its exact bonus stays below room + 1.
    const fitting = Math.floor((100 * (room + 1) - 1) / (100 + percent));
    const next = bands[index + 1];
    const amount = next ? Math.min(fitting, next.fromMinor - 1) : fitting;
    return amount >= fromMinor ? amount : 0;
  });
  return Math.max(...largest);
}
