import type { ItemChange } from '@meradin/wire/catalog/itemWrites';
import type { Db } from '../core/store/store.ts';
import { type ItemRow, itemVariants } from './itemRows.ts';
import { priceInUnit, sellUnitChange } from './sellUnit.ts';

/** Whether anybody would pay something else for the same amount. */
export function isRepriced(db: Db, item: ItemRow, change: ItemChange): boolean {
  const unit = sellUnitChange(item, change);
  if (unit && !unit.smaller) return true;
  const asBefore = (price: number) => (unit?.smaller ? priceInUnit(price, unit.smaller) : price);
  const { unit_price_minor = item.unit_price_minor, variant_prices = [] } = change;
  const wholesale = item.wholesale_price_minor ?? null;
  const { wholesale_price_minor = wholesale && asBefore(wholesale) } = change;
  return (
    unit_price_minor !== asBefore(item.unit_price_minor) ||
    wholesale_price_minor !== (wholesale && asBefore(wholesale)) ||
    variant_prices.some(
      (size) =>
        size.unit_price_minor !== asBefore(db.get(itemVariants, size.item_variant_id).unit_price_minor),
    )
  );
}
