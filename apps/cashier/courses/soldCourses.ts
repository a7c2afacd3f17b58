import type { CatalogItem } from '@meradin/wire/catalog/items';
import { subscribeTypeSetups, typeSetupOf } from '../api/outlet/typeSetups';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { catalogLists } from '../catalog/catalogStore';
import { allOf } from '../platform/allOf';

let counted: { items: readonly CatalogItem[]; count: number } = { items: [], count: 0 };

/** Courses that were ever for sale, since their months may still be owed. A school has its page before the first one. */
export const soldCourses = {
  get(): number {
    const items = catalogLists.get()?.items ?? [];
    if (items !== counted.items) {
      counted = { items, count: items.filter(({ member }) => member?.billing === 'monthly_due').length };
    }
    return counted.count || Number(typeSetupOf(getTillOutlet()?.business_type)?.kursus ?? false);
  },
  subscribe(listener: () => void): () => void {
    const ends = [catalogLists.subscribe(listener), subscribeTypeSetups(listener)];
    return allOf(ends);
  },
};
