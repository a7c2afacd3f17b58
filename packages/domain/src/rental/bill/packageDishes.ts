import { rentalPrice } from '../price/rentalPrice.ts';
import { rentalSessionInput } from '../session/sessionInput.ts';
import type { RentalSnapshot, RentalTerms } from '../types.ts';

/** Food in a package bears its own tax, also where an older version let a hall choose another. */
export const withFoodTax = (snapshot: RentalSnapshot): RentalSnapshot => ({
  ...snapshot,
  rules: { ...snapshot.rules, fnbTaxMode: 'item' },
});

/** The food of a package as it stands on the bill, each piece at its share of the package's price. */
export function packageDishes(terms: RentalTerms, snapshot: RentalSnapshot, startedAt: number) {
  if (terms.packageItems.length === 0) return [];
  const record = { startedAt, mode: terms.mode, terms, snapshot: withFoodTax(snapshot) };
  const { packagePart } = rentalPrice(rentalSessionInput(record, startedAt, true));
  const dishes = new Map(terms.packageItems.map((item) => [item.key, item]));
  return (packagePart?.items ?? []).flatMap(({ key, amount, tax, taxInclusive }) => {
    const dish = dishes.get(key);
    if (!dish) return [];
    return [
      {
        item_id: dish.itemId,
        item_variant_id: dish.itemVariantId,
        quantity: 1,
        unit_price_minor: amount,
        line_subtotal: taxInclusive ? amount - tax : amount,
        line_total: amount,
      },
    ];
  });
}
