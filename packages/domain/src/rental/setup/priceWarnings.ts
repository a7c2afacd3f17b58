/*
 * Looks through classes and packages for prices that contradict each other and returns one warning
 * for each finding, without throwing or changing anything. Holiday warnings come first, then
 * member prices, then packages. Equal prices pass, as each check warns only when one is strictly
 * above or below the other.
 */
import type { MoneyMinor } from '../../money/amounts.ts';
import { mulDivFloor } from '../../money/mulDiv.ts';
import { isPriced, isRegular } from '../clock/priceWindow.ts';
import type { RentalConfig, RentalKelas } from '../config.ts';
import type { RentalPriceWindow } from '../types.ts';
import { WEEKEND } from './templateWindow.ts';

export type RentalPriceWarning =
  | { code: 'holiday_cheaper_than_weekend'; kelasId: string; holiday: MoneyMinor; weekend: MoneyMinor }
  | { code: 'member_above_price'; kelasId: string; window: string }
  | { code: 'package_above_normal'; packageId: string; price: MoneyMinor; normal: MoneyMinor };

/** Prices that are allowed but look like a slip. */
export function rentalPriceWarnings({
  kelas,
  packages,
}: Pick<RentalConfig, 'kelas' | 'packages'>): RentalPriceWarning[] {
  return [...kelas.flatMap(cheapHolidays), ...kelas.flatMap(dearMembers), ...packages.flatMap(dearPackage)];

  function dearPackage({ id, kelas_id, price, duration_min, items }: RentalConfig['packages'][number]) {
    const rates = ratesOf(kelas.find((each) => each.id === kelas_id)?.windows ?? []);
    // Items add value that the hourly rate doesn't cover, so only packages of pure time are
    // compared.
    if (items.length > 0 || rates.length === 0) return [];
    // The dearest rate of the class is the yardstick: at 50,000 an hour, 120 minutes make 100,000,
    // and a package warns from 100,001.
    const normal = mulDivFloor(Math.max(...rates), duration_min, 60);
    return price > normal ? [{ code: 'package_above_normal' as const, packageId: id, price, normal }] : [];
  }
}

function cheapHolidays({ id, windows }: RentalKelas): RentalPriceWarning[] {
  const holiday = Math.min(...ratesOf(windows.filter((window) => window.is_holiday)));
  const weekend = Math.max(
    ...ratesOf(windows.filter((window) => isRegular(window) && (window.days & WEEKEND) !== 0)),
  );
  // Without either, the lowest is infinite or the highest is, and nothing compares.
  return holiday < weekend ? [{ code: 'holiday_cheaper_than_weekend', kelasId: id, holiday, weekend }] : [];
}

function dearMembers({ id, windows }: RentalKelas): RentalPriceWarning[] {
  // A missing member price counts as 0 and so raises no warning.
  return windows
    .filter((window) => isPriced(window) && (window.member_price_per_hour ?? 0) > window.price_per_hour)
    .map(({ name }) => ({ code: 'member_above_price', kelasId: id, window: name }));
}

/**
 * Unpriced windows are left out, so they can't pull the lowest holiday rate down.
 */
function ratesOf(windows: readonly RentalPriceWindow[]): MoneyMinor[] {
  return windows.filter(isPriced).map((window) => window.price_per_hour);
}
