/*
 * Turns the catalogue into the sections that guests read. Items are filtered first, then laid on a
 * shelf for each live category, with a closing section for those that match none. The flags for
 * tax and service look at the shown items alone, so a hidden item can't cause a notice. Everything
 * is judged at a single moment, and the input lists are left unchanged.
 */
import { isTempOutActive } from '@meradin/domain/catalog/availability';
import { isOffered } from '@meradin/domain/catalog/offered';
import type { CatalogCategory } from '@meradin/wire/catalog/categories';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { dateNow } from '../api/http/serverClock';
import { bookHasChinese, bookNameOf } from './bookName';
import { bookOrderFields } from './bookOrderFields';
import { bookPrice } from './bookPrice';
import type { BookItem, BookSection, MenuBookData } from './bookTypes';

export interface MenuBookInput {
  items: readonly CatalogItem[];
  categories: readonly CatalogCategory[];
  now?: Date;
  utcOffsetMin?: number;
  outletId?: string;
  businessName: string;
  /** Items by their id, single sizes by `soldOutSizeKey`. */
  soldOutIds?: ReadonlySet<string>;
  /** Sizes that are sold as time to play, which no guest orders from a book. */
  kuotaVariantIds?: ReadonlySet<string>;
  /** The outlet adds a service charge. */
  chargesService?: boolean;
  /** For a book in which guests order. */
  withOrder?: boolean;
}

const NONE: ReadonlySet<string> = new Set();

/** What guests see of the menu at this moment. */
export function buildMenuBookData(input: MenuBookInput): MenuBookData {
  const { categories, businessName, now = dateNow() } = input;
  // The filter makes a new array, so sorting doesn't touch the caller's list. A category without
  // an order counts as 0, and equal ones keep their order.
  const live = categories
    .filter(({ archived_at }) => !archived_at)
    .sort((one, other) => (one.display_order ?? 0) - (other.display_order ?? 0));
  const shelves = new Map<string, BookItem[]>(live.map(({ id }) => [id, []]));
  const others: BookItem[] = [];
  const shown = input.items.filter((item) => isInBook(item, input, now));
  // Items without a category, or in an archived one, find no shelf and go to the others.
  for (const item of shown) (shelves.get(item.category_id ?? '') ?? others).push(bookItem(item, input, now));

  const sections: BookSection[] = live.map(({ id, name_localized }) => ({
    n: bookNameOf(name_localized, id),
    items: photosFirst(shelves.get(id) ?? []),
  }));
  if (others.length > 0) {
    const last = { n: { id: 'Lainnya', en: 'Others', zh: '' }, items: photosFirst(others) };
    // The Chinese title is added only if the book has Chinese elsewhere; otherwise it would be the
    // only one.
    if (bookHasChinese({ sections: [...sections, last] })) last.n.zh = '其他';
    sections.push(last);
  }
  // Empty sections go last, after the shelves are filled. A flag that doesn't apply is left out
  // instead of being false.
  return {
    name: businessName,
    sections: sections.filter(({ items }) => items.length > 0),
    ...(shown.some(({ tax_inclusive }) => tax_inclusive === false) && { taxExcl: true }),
    ...(input.chargesService &&
      shown.some(({ apply_service_charge }) => apply_service_charge !== false) && { serviceExcl: true }),
  };
}

/**
 * Within both groups the items keep the order they came in.
 */
const photosFirst = (items: readonly BookItem[]): BookItem[] => [
  ...items.filter(({ img }) => img),
  ...items.filter(({ img }) => !img),
];

function isInBook(item: CatalogItem, input: MenuBookInput, now: Date): boolean {
  const { outletId, utcOffsetMin, kuotaVariantIds = NONE } = input;
  // One size sold as time to play keeps the whole item out, whether it is the sole size or one of
  // several.
  const sizes = [item.sole_variant_id, ...(item.variants ?? []).map(({ id }) => id)];
  return (
    !item.archived_at &&
    item.is_sellable &&
    item.kind !== 'member' &&
    isOffered(item, now, { outletId, utcOffsetMin, channels: ['dine_in'] }) &&
    Object.values(item.name_localized ?? {}).some((name) => name?.trim()) &&
    !sizes.some((id) => id && kuotaVariantIds.has(id))
  );
}

/**
 * Anything but a full http or https address counts as no picture, which also places the item after
 * those with one.
 */
const pictureOf = (address: string | undefined): string | null => {
  const trimmed = address?.trim() ?? '';
  return /^https?:\/\//i.test(trimmed) ? trimmed : null;
};

function bookItem(item: CatalogItem, { soldOutIds = NONE, withOrder }: MenuBookInput, now: Date): BookItem {
  const { price, unit, from } = bookPrice(item);
  const [thumb, full] = [pictureOf(item.image_thumb_url), pictureOf(item.image_url)];
  // The small picture is preferred, and the large one is added only when both exist and differ.
  // soldOut speaks for the whole item; sizes that are sold out reach the book through
  // bookOrderFields, when guests can order.
  return {
    n: bookNameOf(item.name_localized, item.id),
    price,
    ...(from && { from: true }),
    unit,
    img: thumb ?? full,
    ...(thumb && full && thumb !== full && { full }),
    ...(item.image_ground && { ground: item.image_ground }),
    soldOut: isTempOutActive(item.temp_out_until, now) || soldOutIds.has(item.id),
    pork: item.contains_pork === true,
    alc: item.contains_alcohol === true,
    ...(withOrder && bookOrderFields(item, soldOutIds)),
  };
}
