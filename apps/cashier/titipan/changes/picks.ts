import { pickName } from '@meradin/domain/catalog/localizedName';
import { addAmounts } from '@meradin/domain/money/amounts';
import { leastGrams } from '@meradin/domain/money/leastGrams';
import { perKgLine } from '@meradin/domain/money/perKgLine';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { AddedWork } from '@meradin/wire/titipan/addedWork';
import { taxInclusiveDefault } from '../../api/session/taxInclusiveDefault';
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

/** Whether somebody has to say what it costs this time. */
export const costsFrom = ({ item }: Pick): boolean => item.price_is_minimum === true && !isPerKg(item);

export interface Added {
  id: string;
  name: string;
  quantity: number;
  price: number;
  /** The price was typed, and isn't the one of the catalog. */
  isTyped?: boolean;
  /** Of what is weighed. */
  bags?: readonly number[];
  /** Missing for something that no catalog has. */
  item?: CatalogItem;
  itemId?: string;
  variantId?: string | undefined;
  /** Of that: whether it is work or goods. */
  cls?: 'service' | 'goods';
}

export function priceOfAdded({ price, quantity, bags, item }: Added): number {
  return bags ? perKgLine(price, addAmounts(bags), leastGrams(bags, item)).lineMinor : price * quantity;
}

export const workOfAdded = (added: Added): AddedWork => {
  const { name, itemId = '', variantId, quantity, bags, price, isTyped, cls } = added;
  return {
    item_id: itemId,
    ...(!itemId && {
      open: { name, tax_inclusive: taxInclusiveDefault(), ...(cls && { revenue_class: cls }) },
    }),
    ...(variantId && { variant_id: variantId }),
    ...(bags ? { bag_grams: [...bags] } : { quantity }),
    ...((isTyped || !itemId) && { price_minor: price }),
  };
};

/** "2,3" as the pad gives it, in steps of the scale. */
export const gramsOf = (typed: string): number => Math.round(Number(typed.replace(',', '.')) * 10) * 100;
