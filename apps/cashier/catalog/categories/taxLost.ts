/*
 * Resolves the rate of each item twice per outlet, with the categories as they are and with the
 * given one archived, and returns the highest rate that vanishes.
 */
import { ticketHiburan } from '@meradin/domain/bill/ticketHiburan';
import { resolveHiburan } from '@meradin/domain/money/hiburan';
import type { CatalogCategory } from '@meradin/wire/catalog/categories';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { Outlet } from '@meradin/wire/outlet/outlets';

/** The highest rate of entertainment tax that something on the menu has only through a category; null for none. */
export function taxLost(
  id: string,
  menu: { categories: readonly CatalogCategory[]; items: readonly CatalogItem[] },
  outlets: readonly Outlet[],
): number | null {
  const lost = outlets.flatMap((outlet) => {
    const tax = ticketHiburan(outlet, () => menu.categories);
    const own = tax?.categories.get(id);
    // An outlet without this tax, or without this category, adds nothing.
    if (!tax || !own) return [];
    const without = new Map(tax.categories).set(id, { ...own, archived: true });
    return menu.items.flatMap(({ category_id: at = '' }) => {
      // An item that still finds a rate elsewhere isn't counted, even if that rate differs, and
      // neither is a set rate of 0.
      const { set, bp } = resolveHiburan(at, tax.categories, tax.config.rates);
      return set && bp > 0 && !resolveHiburan(at, without, tax.config.rates).set ? bp : [];
    });
  });
  return lost.length > 0 ? Math.max(...lost) : null;
}
