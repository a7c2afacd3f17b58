import { leastGrams } from '@meradin/domain/money/leastGrams';
import { perKgLine } from '@meradin/domain/money/perKgLine';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { CartLine, NewCartLine } from './cartLine';
import type { WeighedWork } from './serviceLine';

export const isPerKg = (item: Pick<CatalogItem, 'price_basis'> | undefined): boolean =>
  item?.price_basis === 'per_kg';

type Rate = Pick<WeighedWork, 'pricePerKg' | 'minChargeGrams' | 'minScope'>;

/** What some bags cost that are washed together: the least weight is charged once for all of them, or for each. */
export function weighedWork(
  rate: Rate,
  bags: readonly number[],
): Pick<NewCartLine, 'qty' | 'price' | 'weighed'> {
  const measuredGrams = bags.reduce((sum, grams) => sum + grams, 0);
  const { minChargeGrams: min_charge_grams, minScope: min_charge_scope } = rate;
  const least = leastGrams(bags, { min_charge_grams, min_charge_scope });
  const { chargedGrams, lineMinor } = perKgLine(rate.pricePerKg, measuredGrams, least);
  return {
    qty: 1,
    price: lineMinor,
    weighed: { ...rate, measuredGrams, chargedGrams, ...(bags.length > 1 && { bags }) },
  };
}

export const bagsOf = ({ bags, measuredGrams }: WeighedWork): readonly number[] => bags ?? [measuredGrams];

/** One more bag of the same wash joins its line where the least weight counts for the whole order. */
export const isSameWash = (one: NewCartLine, other: NewCartLine): boolean =>
  one.weighed?.minScope === 'nota' &&
  other.weighed?.minScope === 'nota' &&
  one.weighed.pricePerKg === other.weighed.pricePerKg &&
  one.itemId === other.itemId &&
  one.itemVariantId === other.itemVariantId &&
  one.modifierIds?.join() === other.modifierIds?.join();

export const withBags = (line: CartLine, weighed: WeighedWork): CartLine => ({
  ...line,
  ...weighedWork(weighed, [...bagsOf(line.weighed!), ...bagsOf(weighed)]),
});
