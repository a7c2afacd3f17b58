import { pickName } from '@meradin/domain/catalog/localizedName';
import { perKgLine } from '@meradin/domain/money/perKgLine';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { AddedWork } from '@meradin/wire/titipan/titipan';
import { variantLabel } from '../../catalog/variantLabel';
import { isPerKg } from '../../order/weighedWork';

/** Something that can be added to an order. */
export interface Pick {
  key: string;
  itemId: string;
  variantId: string | undefined;
  name: string;
  /** Of a kilogram, where it is weighed. */
  price: number;
  item: CatalogItem;
}

const PACKED = ['bundle', 'paket', 'member'];

/** All that is sold, each size by itself. */
export function picksOf(items: readonly CatalogItem[], locale: string): Pick[] {
  return items
    .filter((item) => item.is_sellable && !item.archived_at && !PACKED.includes(item.kind))
    .flatMap((item): Pick[] => {
      const name = pickName(item, locale);
      const sizes = (item.variants ?? []).filter(({ archived_at }) => !archived_at);
      if (sizes.length < 2) {
        const [only] = sizes;
        const price = only?.unit_price_minor ?? item.unit_price_minor;
        return [{ key: item.id, itemId: item.id, variantId: only?.id, name, price, item }];
      }
      return sizes.map((size, at) => ({
        key: `${item.id}-${size.id}`,
        itemId: item.id,
        variantId: size.id,
        item,
        name: `${name} · ${variantLabel(size, at, { locale })}`,
        price: size.unit_price_minor,
      }));
    });
}

/** Sold singly, so that somebody can agree to its price. */
export const estimable = ({ item }: Pick): boolean => !isPerKg(item);

export interface Added extends Pick {
  id: string;
  quantity: number;
  /** Of what is weighed. */
  bags?: readonly number[];
}

export function priceOfAdded({ price, quantity, bags, item }: Added): number {
  if (!bags) return price * quantity;
  const grams = bags.reduce((sum, bag) => sum + bag, 0);
  return perKgLine(price, grams, item.min_charge_grams ?? 0).lineMinor;
}

export const workOfAdded = ({ itemId, variantId, quantity, bags }: Added): AddedWork => ({
  item_id: itemId,
  ...(variantId && { variant_id: variantId }),
  ...(bags ? { bag_grams: [...bags] } : { quantity }),
});

/** "2,3" as the pad gives it, in steps of the scale. */
export const gramsOf = (typed: string): number => Math.round(Number(typed.replace(',', '.')) * 10) * 100;
