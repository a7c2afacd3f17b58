import type { CatalogCategory } from '@meradin/wire/catalog/categories';
import type { CatalogItem, ItemVariant, ModifierGroup } from '@meradin/wire/catalog/items';
import { startTransition, useEffect, useMemo, useState } from 'react';
import { useStore } from '../platform/createStore';
import { catalogLoad, followCatalog } from './catalogStore';
import type { CatalogView } from './projectCatalog';
import type { CatalogLoad } from './stableProjection';
import { selectableVariants } from './variantLabel';

/** What the till sells, and how to look things up in it. Before it is loaded, everything is empty. */
export interface Catalog extends CatalogView {
  status: CatalogLoad['status'];
  /** Everything that may be sold at some time, whether or not its tile shows now. */
  items: readonly CatalogItem[];
  /** As their chips stand. */
  categories: readonly CatalogCategory[];
  /** The sizes to choose from, small to large. */
  variantsOf: (itemId: string) => readonly ItemVariant[];
  groupsOf: (itemId: string) => readonly ModifierGroup[];
}

/** Redraws when what it gives has changed; kept fresh while any screen uses it. */
export function useCatalog(): Catalog {
  const load = useLoad();
  useEffect(followCatalog, []);
  return catalogOf(load);
}

/** A menu that changes behind the screen is drawn bit by bit, and taps come in between. */
function useLoad(): CatalogLoad {
  const [load, show] = useState(catalogLoad.get);
  useEffect(() => {
    const follow = () => {
      const next = catalogLoad.get();
      if (next.status === 'ok') startTransition(() => show(next));
      else show(next);
    };
    follow();
    return catalogLoad.subscribe(follow);
  }, []);
  return load;
}

/**
 * For the grid of tiles alone. Just after a start it has the first ones of the last run, to look at and to tap
 * (`whenCatalogIsRead`). Everything else waits for all of them: no sum is worked out from a part.
 */
export function useTiles(): Catalog & { hasPhotos?: boolean } {
  const load = useStore(catalogLoad);
  useEffect(followCatalog, []);
  const first = load.status === 'loading' ? load.first : undefined;
  return useMemo(
    () => (first ? { ...lookUps(first, 'loading'), hasPhotos: first.hasPhotos } : catalogOf(load)),
    [first, load],
  );
}

/** False for the moment in which only the first tiles of the last run are there. */
export const useIsCatalogRead = (): boolean =>
  useStore(catalogLoad, (load) => load.status !== 'loading' || !load.first);

export const getCatalog = (): Catalog => catalogOf(catalogLoad.get());

const NOTHING: CatalogView = {
  itemsById: new Map(),
  knownItemsById: new Map(),
  categoriesById: new Map(),
  products: [],
  cats: [],
  categoryById: new Map(),
  categoryOptions: [],
};

/** One record for each state, so that all screens share its lists. */
const catalogs = new WeakMap<CatalogLoad, Catalog>();

function catalogOf(load: CatalogLoad): Catalog {
  const known = catalogs.get(load);
  if (known) return known;
  const view = load.status === 'ok' ? load.data : NOTHING;
  const catalog = lookUps(view, load.status);
  catalogs.set(load, catalog);
  return catalog;
}

function lookUps(view: CatalogView, status: CatalogLoad['status']): Catalog {
  const { itemsById, knownItemsById, categoriesById } = view;
  const sizes = new Map<string, readonly ItemVariant[]>();
  return {
    ...view,
    status,
    items: [...itemsById.values()],
    categories: view.categoryOptions
      .map(({ id }) => categoriesById.get(id))
      .filter((found) => found !== undefined),
    variantsOf(itemId) {
      const found = sizes.get(itemId) ?? selectableVariants(knownItemsById.get(itemId)?.variants ?? []);
      sizes.set(itemId, found);
      return found;
    },
    groupsOf: (itemId) => itemsById.get(itemId)?.modifier_groups ?? [],
  };
}
