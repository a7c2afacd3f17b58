import type { ModifierGroup } from '@meradin/wire/catalog/items';
import { useMemo } from 'react';
import { fetchModifierGroups } from '../../../api/catalog/itemWrites';
import { useFetched } from '../../../kit/load/useFetched';
import { useCatalog } from '../../useCatalog';

/** Those that the till knows from its menu at once, then also those that no item offers at present. */
export function useBusinessGroups(): readonly ModifierGroup[] {
  const { items } = useCatalog();
  const all = useFetched(fetchModifierGroups, []);
  const known = useMemo(
    () => [
      ...new Map(items.flatMap(({ modifier_groups = [] }) => modifier_groups.map((g) => [g.id, g]))).values(),
    ],
    [items],
  );
  return all ?? known;
}
