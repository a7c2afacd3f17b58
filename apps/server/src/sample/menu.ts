/*
 * Turns the sample café's lists into catalogue rows. Categories and option groups go in first,
 * because items refer to them by id; two lookup tables carry those ids from the names and keys
 * used in the lists. Each item then gets its photo, one or two sizes, a delivery price and, where
 * given, a bulk price and a stock count. The pictures are read from disk along the way, so a
 * missing file stops the whole run.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { categories } from '../catalog/categories.ts';
import { keepItemPhoto } from '../catalog/itemPhotos.ts';
import {
  addItem,
  channelPrices,
  itemModifierGroups,
  itemVariants,
  modifierGroups,
  modifiers,
  qtyPriceTiers,
} from '../catalog/itemRows.ts';
import { tenants } from '../core/identity.ts';
import type { Db } from '../core/store/store.ts';
import { bookCount } from '../stock/ledger.ts';
import {
  SAMPLE_CATEGORIES,
  SAMPLE_GROUPS,
  SAMPLE_ITEMS,
  type SampleGroup,
  type SampleItem,
  type SampleName,
} from './menuItems.ts';
import type { SampleShop } from './sampleShop.ts';

const PICTURES = join(import.meta.dirname, 'menuPictures');
/**
 * Thirty days, long enough for a sold-out item to stay so while the sample is in use.
 */
const MONTH_MS = 30 * 86_400_000;

const names = ([id, en, zh]: SampleName) => ({ 'id-ID': id, 'en-US': en, 'zh-CN': zh });

/** What the café sells. Tax comes on top of its prices. */
export function addMenu(shop: SampleShop): void {
  const { db } = shop;
  db.update(tenants, db.first(tenants, {})!.id, { item_tax_inclusive_default: false });
  // Keyed by the Indonesian name, which is what an item's `category` holds.
  const categoryOf = Object.fromEntries(
    SAMPLE_CATEGORIES.map((name, i) => [
      name[0],
      db.insert(categories, { name_localized: names(name), display_order: i + 1 }).id,
    ]),
  );
  // Keyed by the property name, such as `sugar`; the order of the properties becomes the display
  // order.
  const groupOf = Object.fromEntries(
    Object.entries(SAMPLE_GROUPS).map(([key, group], i) => [key, addGroup(db, group, i + 1)]),
  );
  for (const item of SAMPLE_ITEMS) {
    const id = addToMenu(shop, item, categoryOf[item.category]!);
    for (const group of item.groups ?? []) {
      db.insert(itemModifierGroups, { item_id: id, group_id: groupOf[group]! });
    }
  }
}

/**
 * Inserts the group before its options, which need its id. Choosing is optional in each group.
 */
function addGroup(db: Db, { name, max, options }: SampleGroup, order: number): string {
  const { id } = db.insert(modifierGroups, {
    name_localized: names(name),
    is_required: false,
    selection_min: 0,
    selection_max: max,
    // Extras, such as a second shot of espresso.
    allow_quantity: max > 1,
    display_order: order,
  });
  for (const [i, [option, price]] of options.entries()) {
    db.insert(modifiers, {
      group_id: id,
      name_localized: names(option),
      price_delta_minor: price,
      display_order: i + 1,
    });
  }
  return id;
}

/**
 * Returns the item's id so that `addMenu` can link the option groups to it. The checks on `stock`
 * compare with undefined, so a stock of 0 would still be tracked and counted.
 */
function addToMenu({ db, outlet, now }: SampleShop, item: SampleItem, categoryId: string): string {
  const { price, large, stock } = item;
  const { id } = addItem(db, {
    name_localized: names(item.name),
    kind: 'menu_item',
    category_id: categoryId,
    unit_price_minor: price,
    is_sellable: true,
    is_inventory_tracked: stock !== undefined,
    ...(stock !== undefined && { reorder_threshold: 5 }),
    image_url: keepItemPhoto(db, readFileSync(join(PICTURES, `${item.picture}.webp`))),
    image_ground: item.ground,
    ...(item.subtitle && { subtitle_localized: names(item.subtitle) }),
    ...(item.isSignature && { is_signature: true }),
    ...(item.allergens && { allergens: item.allergens }),
    ...(item.isSoldOut && { temp_out_until: new Date(now.getTime() + MONTH_MS).toISOString() }),
  });
  // Adds one size and returns its variant id.
  const size = (about: { unit_price_minor: number; name_localized?: Record<string, string> }) =>
    db.insert(itemVariants, { item_id: id, ...about }).id;
  // The regular size carries a name only if there is a large one to tell it from.
  const first = size({
    unit_price_minor: price,
    ...(large && { name_localized: names(['Reguler', 'Regular', '中杯']) }),
  });
  if (large) size({ unit_price_minor: large, name_localized: names(['Besar', 'Large', '大杯']) });

  // Marks the item up by 20 percent on this channel.
  const gofood = { channel: 'gofood', mode: 'markup_pct', markup_pct: '20', is_active: true } as const;
  db.insert(channelPrices, { item_id: id, ...gofood });
  // Holds for the regular size only. Six doughnuts cost 6 × 11,000 = 66,000 instead of 72,000.
  if (item.bySix) {
    const tier = { min_qty: 6, unit_price_minor: item.bySix, is_active: true };
    db.insert(qtyPriceTiers, { item_id: id, item_variant_id: first, ...tier });
  }
  // The count is booked on the regular size alone; no sample item has both a stock and a large
  // size.
  if (stock !== undefined) {
    const at = now.toISOString();
    bookCount(db, { outlet_id: outlet.id, item_variant_id: first, counted: stock, at });
  }
  return id;
}
