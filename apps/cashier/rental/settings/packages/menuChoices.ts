import { pickName } from '@meradin/domain/catalog/localizedName';
import type { RentalPackage } from '@meradin/domain/rental/config';
import type { RentalVariantPrice } from '@meradin/domain/rental/session/terms';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { getCatalog } from '../../../catalog/useCatalog';
import { localizedVariantName } from '../../../catalog/variantLabel';
import { taxRatesChargedFor } from '../../../order/outletCharges';

export interface MenuChoice {
  variantId: string;
  itemId: string;
  label: string;
  price: number;
  taxInclusive: boolean;
}

/** Every size of everything that is sold, by name. */
export function menuChoices(items: readonly CatalogItem[], locale: string): MenuChoice[] {
  return items
    .flatMap((item) => {
      const { id: itemId, sole_variant_id, variants = [], unit_price_minor } = item;
      const name = pickName(item, locale);
      const taxInclusive = item.tax_inclusive === true;
      const present = variants.filter(({ archived_at }) => !archived_at);
      if (present.length === 0) {
        if (!sole_variant_id) return [];
        return [{ variantId: sole_variant_id, itemId, label: name, price: unit_price_minor, taxInclusive }];
      }
      return present.map((variant) => {
        const size = localizedVariantName(variant.name_localized);
        const label = size && present.length > 1 ? `${name} · ${size}` : name;
        return { variantId: variant.id, itemId, label, price: variant.unit_price_minor, taxInclusive };
      });
    })
    .sort((a, b) => a.label.localeCompare(b.label, 'id-ID'));
}

/** Also of what is no longer sold, as long as the till remembers it. */
export function nameOfVariant(variantId: string, locale: string): string {
  for (const item of getCatalog().knownItemsById.values()) {
    const isIt = item.sole_variant_id === variantId || item.variants?.some(({ id }) => id === variantId);
    if (isIt) return pickName(item, locale);
  }
  return '?';
}

/** The food of a package that was booked, also where it has left the menu since. */
export function dishesOf({ items }: RentalPackage): Omit<MenuChoice, 'label'>[] {
  const wanted = new Set(items.map(({ item_variant_id }) => item_variant_id));
  if (wanted.size === 0) return [];
  return [...getCatalog().knownItemsById.values()].flatMap((item) => {
    const { id: itemId, sole_variant_id, variants = [], unit_price_minor } = item;
    const sizes = [...(sole_variant_id ? [{ id: sole_variant_id, unit_price_minor }] : []), ...variants];
    return sizes
      .filter(({ id }) => wanted.has(id))
      .map((size) => ({
        variantId: size.id,
        itemId,
        price: size.unit_price_minor,
        taxInclusive: item.tax_inclusive === true,
      }));
  });
}

/** What the food in packages is worth, and how it is taxed at an outlet. */
export const variantPrices = (
  choices: readonly Omit<MenuChoice, 'label'>[],
  outlet: Outlet | undefined,
): Record<string, RentalVariantPrice> =>
  Object.fromEntries(
    choices.map(({ variantId, itemId, price, taxInclusive }) => [
      variantId,
      {
        unitPrice: price,
        taxCode: 'PB1',
        taxBp: taxRatesChargedFor(outlet)?.pb1_bp ?? 0,
        taxInclusive,
        itemId,
      },
    ]),
  );
