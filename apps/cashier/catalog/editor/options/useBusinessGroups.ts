import type { ModifierGroup } from '@meradin/wire/catalog/items';
import { useEffect, useMemo, useState } from 'react';
import { fetchModifierGroups } from '../../../api/catalog/itemWrites';
import { useCatalog } from '../../useCatalog';

/** Those that the till knows from its menu at once, then also those that no item offers at present. */
export function useBusinessGroups(): readonly ModifierGroup[] {
  const { items } = useCatalog();
  const [all, setAll] = useState<readonly ModifierGroup[]>();
  useEffect(() => {
    let isWanted = true;
    fetchModifierGroups().then(
      (groups) => isWanted && setAll(groups),
      () => {},
    );
    return () => {
      isWanted = false;
    };
  }, []);
  const known = useMemo(
    () => [
      ...new Map(items.flatMap(({ modifier_groups = [] }) => modifier_groups.map((g) => [g.id, g]))).values(),
    ],
    [items],
  );
  return all ?? known;
}
