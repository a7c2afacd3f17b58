/*
 * Compares packages with the hourly prices of their class and proposes packages that a category
 * doesn't sell yet. For a package on sale, one private lookup finds the class and its windows and
 * hands them with the sale hours to rentalSuggestedPackagePrice; the normal price and the
 * paid-minutes reference each take one field of that result. Suggestions begin with the template
 * for the category's kind and go through the same pricing with the shop's own windows. The config
 * is only read.
 */
import type { MoneyMinor } from '../../money/amounts.ts';
import { isPriced } from '../clock/priceWindow.ts';
import type { RentalConfig, RentalPackage } from '../config.ts';
import { comparableName } from './comparableName.ts';
import { pricedWindowsOf, rentalBaseKelasOf } from './kelasPrices.ts';
import { rentalFirstSale, rentalPackagePriceRange, rentalSuggestedPackagePrice } from './packagePrice.ts';
import { rentalTemplate } from './templates.ts';

export interface RentalPackageSuggestion {
  key: string;
  kind: string;
  name: string;
  kelasId: string;
  durationMin: number;
  normal: MoneyMinor;
  price: MoneyMinor;
  salesDays: number | null;
  salesStartMin: number;
  salesEndMin: number;
  itemNames: string[];
  /**
   * Null unless the kind is table, the template gives paid minutes and the config doesn't rule
   * that price mode out.
   */
  paidMinutes: number | null;
}

type PackageConfig = Pick<RentalConfig, 'kelas'>;

/** What a package's time costs without it; null when its class has no price. */
export function rentalPackageNormal(config: PackageConfig, sold: RentalPackage): MoneyMinor | null {
  return pricesOf(config, sold)?.normal ?? null;
}

/** What a package costs that sells at the price of some of its minutes; null when its class has no price. */
export function rentalPackagePaidReference(
  config: PackageConfig,
  sold: RentalPackage,
  paidMinutes: number,
): MoneyMinor | null {
  return pricesOf(config, sold, paidMinutes)?.price ?? null;
}

/** What guests pay for a package, which may depend on when they begin. */
export function rentalPackagePrices(
  config: PackageConfig,
  sold: RentalPackage,
): [least: MoneyMinor, most: MoneyMinor] {
  const kelas = config.kelas.find((each) => each.id === sold.kelas_id);
  const sale = {
    salesDays: sold.sales_days ?? null,
    salesStartMin: sold.sales_start_min,
    salesEndMin: sold.sales_end_min,
  };
  // Paid minutes of 0 or null are falsy, so the range is skipped and the stored price is both
  // least and most, as for any other price mode or an unknown class.
  const minutes = sold.price_mode === 'paid_minutes' && sold.paid_minutes;
  const range =
    minutes && kelas ? rentalPackagePriceRange(pricedWindowsOf(config, kelas), sale, minutes) : null;
  return range ?? [sold.price, sold.price];
}

function pricesOf(config: PackageConfig, sold: RentalPackage, paidMin?: number) {
  const kelas = config.kelas.find((each) => each.id === sold.kelas_id);
  const windows = kelas ? pricedWindowsOf(config, kelas) : [];
  // An unknown class has an empty list here, so it ends in null just like a class without a priced
  // window.
  if (!windows.some(isPriced)) return null;
  const { duration_min: durationMin, sales_days, sales_start_min, sales_end_min } = sold;
  return rentalSuggestedPackagePrice(
    {
      durationMin,
      paidMin,
      salesDays: sales_days ?? null,
      salesStartMin: sales_start_min,
      salesEndMin: sales_end_min,
    },
    windows,
  );
}

/** The packages usual for a category's kind that it doesn't sell yet, at prices that suit its classes. */
export function rentalPackageSuggestions(
  config: RentalConfig & { paid_price_available?: boolean },
  categoryId: string,
): RentalPackageSuggestion[] {
  const category = config.categories.find((each) => each.id === categoryId);
  const base = rentalBaseKelasOf(config, categoryId);
  if (!category || !base) return [];

  const ofCategory = config.kelas.filter((each) => each.category_id === categoryId);
  const ids = new Set(ofCategory.map((each) => each.id));
  // Names are compared across the whole category, so a package sold in one class isn't suggested
  // for another.
  const sold = new Set(
    config.packages.filter((each) => ids.has(each.kelas_id)).map((each) => comparableName(each.name)),
  );
  const template = rentalTemplate(category.kind);
  return template.packages.flatMap(({ kelasKey, paidMin, ...suggested }) => {
    const templateKelas = template.kelas.find((each) => each.key === kelasKey);
    if (!templateKelas || sold.has(comparableName(suggested.name))) return [];
    const named = ofCategory.find((each) => comparableName(each.name) === comparableName(templateKelas.name));
    // Only the template's first class may fall back on the category's base class. A package of
    // another template class is dropped unless the category has a class of that name.
    const kelas = named ?? (templateKelas === template.kelas[0] ? base : undefined);
    const windows = kelas ? pricedWindowsOf(config, kelas) : [];
    if (!kelas || !windows.some(isPriced)) return [];
    const prices = rentalSuggestedPackagePrice({ ...suggested, paidMin }, windows);
    // A config that leaves paid_price_available out counts as allowing it; just an explicit false
    // turns it off.
    const canSellMinutes = suggested.kind === 'table' && config.paid_price_available !== false;
    // Placed after the spread in the result, so it wins over a start that came with the template.
    const salesStartMin = rentalFirstSale(windows, suggested);
    return [
      {
        ...suggested,
        ...prices,
        salesStartMin,
        kelasId: kelas.id,
        paidMinutes: (canSellMinutes && paidMin) || null,
      },
    ];
  });
}
