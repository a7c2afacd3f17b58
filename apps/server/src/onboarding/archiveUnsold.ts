import { categories } from '../catalog/categories.ts';
import { changeItem, type ItemRow, items } from '../catalog/itemRows.ts';
import type { Db } from '../core/store/store.ts';

/** Puts away what nobody sells any more, with the sections that it leaves empty. */
export function archiveUnsold(db: Db, unsold: readonly ItemRow[], now: string): void {
  for (const { id } of unsold) changeItem(db, id, { archived_at: now });
  const used = new Set(db.list(items, { archived_at: null }).map(({ category_id }) => category_id));
  for (const id of new Set(unsold.flatMap(({ category_id }) => category_id ?? []))) {
    if (!used.has(id)) db.update(categories, id, { archived_at: now });
  }
}
