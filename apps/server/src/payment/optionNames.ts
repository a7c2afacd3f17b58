import type { Names } from '@meradin/wire/catalog/items';
import type { OrderItemRow } from '../bills/rows.ts';
import { modifiers } from '../catalog/itemRows.ts';
import { lookUp } from '../core/store/lookUp.ts';
import type { Db } from '../core/store/store.ts';

/** The options of a line in the languages of the menu: a till tells them in the one that it was sold in. */
export function optionNames(db: Db, lines: readonly OrderItemRow[]) {
  const optionOf = lookUp(db, modifiers, lines, ({ modifier_ids = [] }) => modifier_ids);
  return ({ modifiers: told = [], modifier_ids: ids = [] }: OrderItemRow): Names[] | undefined => {
    // Only a till that tells one id for each name says which is which.
    if (told.length === 0 || told.length !== ids.length) return undefined;
    return told.map((text, at) => {
      const names = Object.entries(optionOf(ids[at]!)?.name_localized ?? {}).filter(([, name]) => name);
      const [, sold] = names.find(([, name]) => text.includes(name)) ?? [];
      if (!sold) return { 'id-ID': text };
      // How many of it stands beside the name.
      return Object.fromEntries(names.map(([locale, name]) => [locale, text.replace(sold, () => name)]));
    });
  };
}
