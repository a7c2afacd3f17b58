import type { SellingTimes } from '@meradin/domain/catalog/availability';
import { isOffered } from '@meradin/domain/catalog/offered';
import type { CatalogCategory } from '@meradin/wire/catalog/categories';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { getPairing } from '../api/device/pairing';
import { dateNow } from '../api/http/serverClock';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { getStringSync, setStringSync } from '../api/storage/fastStorage';
import { CATALOG_KEY } from '../api/storage/keys';
import { currentLang } from '../i18n/translate';
import type { CatalogProduct } from './catalogProduct';
import type { CatalogView } from './projectCatalog';

export const FIRST_TILES_KEY = `${CATALOG_KEY}.firstTiles`;
/** More than any screen shows at once. */
const COUNT = 60;

/** Tiles as they were last drawn, to look at until everything that is sold has been read. */
export interface FirstTiles extends CatalogView {
  /** Of the whole menu: it decides on the shape of every tile. */
  hasPhotos: boolean;
}

interface StoredTiles {
  /** Whose tiles they are, and in which language. */
  of: string;
  /** All selling hours of the menu, and which of them it was: at another hour there are other tiles. */
  hours: readonly SellingTimes[];
  openHours: string;
  utcOffsetMin?: number;
  hasPhotos: boolean;
  products: CatalogProduct[];
  items: CatalogItem[];
  categories: CatalogCategory[];
  cats: string[];
  categoryById: [id: string, label: string][];
}

/** An empty menu keeps room for them. */
export const hasPhotosIn = (products: readonly CatalogProduct[]): boolean =>
  products.length === 0 || products.some(({ imageThumbUrl, imageUrl }) => imageThumbUrl ?? imageUrl);

const owner = () => `${getPairing()?.tenantId} ${getPairing()?.outletId} ${currentLang()}`;

function hoursOf(items: Iterable<CatalogItem>): SellingTimes[] {
  const found = new Map<string, SellingTimes>();
  for (const { availability_schedule, availability_windows, availability_periods } of items) {
    if (!availability_schedule && !availability_windows?.length && !availability_periods?.length) continue;
    const times = { availability_schedule, availability_windows, availability_periods };
    found.set(JSON.stringify(times), times);
  }
  return [...found.values()];
}

function openNow({ hours, utcOffsetMin }: Pick<StoredTiles, 'hours' | 'utcOffsetMin'>): string {
  const now = dateNow();
  return hours.map((times) => Number(isOffered(times, now, { utcOffsetMin }))).join('');
}

export function loadFirstTiles(): FirstTiles | undefined {
  try {
    const stored: StoredTiles | null = JSON.parse(getStringSync(FIRST_TILES_KEY) ?? 'null');
    if (stored?.of !== owner() || stored.openHours !== openNow(stored)) return undefined;
    const { hasPhotos, products, items, categories, cats, categoryById } = stored;
    const itemsById = new Map(items.map((item) => [item.id, item]));
    return {
      hasPhotos,
      products,
      cats,
      itemsById,
      knownItemsById: itemsById,
      categoriesById: new Map(categories.map((category) => [category.id, category])),
      categoryById: new Map(categoryById),
      categoryOptions: [],
    };
  } catch (error) {
    console.warn('catalog: the first tiles could not be read', error);
    return undefined;
  }
}

/** Keeps the beginning of a menu, in the order in which its tiles stand. */
export function keepFirstTiles(tiles: readonly CatalogProduct[], menu: CatalogView): void {
  const products = tiles.slice(0, COUNT);
  const times = { hours: hoursOf(menu.itemsById.values()), utcOffsetMin: getTillOutlet()?.utc_offset_min };
  const stored: StoredTiles = {
    of: owner(),
    ...times,
    openHours: openNow(times),
    hasPhotos: hasPhotosIn(menu.products),
    products,
    items: products.flatMap(({ id }) => menu.itemsById.get(id) ?? []),
    categories: [...menu.categoriesById.values()],
    cats: [...menu.cats],
    categoryById: products.map(({ id }) => [id, menu.categoryById.get(id) ?? '']),
  };
  const text = JSON.stringify(stored);
  if (text !== getStringSync(FIRST_TILES_KEY)) setStringSync(FIRST_TILES_KEY, text);
}
