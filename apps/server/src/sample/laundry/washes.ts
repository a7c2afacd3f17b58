/*
 * Builds the laundry's catalogue and its stock. Supplies go in first, and the id of each one's
 * variant is remembered under its Indonesian name. The washes follow by category, and their
 * recipes use those ids to say what a wash consumes. One wash also gets an express option, and a
 * shelf item for sale closes the list.
 */
import { categories } from '../../catalog/categories.ts';
import {
  addItem,
  type ItemRow,
  itemModifierGroups,
  itemVariants,
  modifierGroups,
  modifiers,
} from '../../catalog/itemRows.ts';
import type { NewRow } from '../../core/store/table.ts';
import { bookCount } from '../../stock/ledger.ts';
import { recipeRows } from '../../stock/recipes/recipeRows.ts';
import type { SampleName } from '../menuItems.ts';
import type { SampleShop } from '../sampleShop.ts';

/**
 * These names tie the recipes to the supplies: they are the keys of `uses` and also the first name
 * in `USED_UP`.
 */
const DETERGENT = 'Deterjen Cair';
const SOFTENER = 'Pelembut Pakaian';
const STARCH = 'Pelicin Setrika';
const BAG = 'Plastik Kemas';

/**
 * Cost, minimum and stock are all counted in the unit of the row, so 14 is the cost of one
 * millilitre. Ironing spray alone starts below its minimum, with 1,600 left against 2,000.
 */
const USED_UP: [name: SampleName, unit: string, cost: number, minimum: number, left: number][] = [
  [[DETERGENT, 'Liquid detergent', '洗衣液'], 'ml', 14, 5_000, 18_000],
  [[SOFTENER, 'Fabric softener', '柔顺剂'], 'ml', 18, 3_000, 9_500],
  [[STARCH, 'Ironing spray', '熨烫喷雾'], 'ml', 22, 2_000, 1_600],
  [[BAG, 'Packing bags', '包装袋'], 'pcs', 450, 100, 240],
];

/**
 * One service on the price list; `price` is for a kilogram or a piece, depending on `price_basis`.
 */
interface Wash {
  name: SampleName;
  price: number;
  /** For a kilogram, a piece or the whole load. */
  uses: Record<string, number>;
  /**
   * Spread last into the new item, so it can override the fields that `addWashes` sets.
   */
  also?: Partial<NewRow<ItemRow>>;
}

/**
 * Turnaround is kept in minutes: 2 days are 2,880.
 */
const days = (count: number) => ({ turnaround_minutes: count * 1_440 });
const WEIGHED: Partial<NewRow<ItemRow>> = { price_basis: 'per_kg', ...days(2) };

/**
 * Position decides the display order of the categories. Under "Setrika Saja", `days(1)` must come
 * after `WEIGHED`, or the 2 days in there would win; its `per_line` basis goes with one bag,
 * whatever the weight.
 */
const WASHES: [category: SampleName, washes: Wash[]][] = [
  [
    ['Kiloan', 'By weight', '按公斤'],
    [
      {
        name: ['Cuci Setrika', 'Wash and iron', '洗熨'],
        price: 9_000,
        uses: { [DETERGENT]: 20, [SOFTENER]: 10, [STARCH]: 5 },
        also: { ...WEIGHED, min_charge_grams: 3_000, min_charge_scope: 'nota' },
      },
      {
        name: ['Cuci Kering', 'Wash and dry', '洗烘'],
        price: 7_000,
        uses: { [DETERGENT]: 20, [SOFTENER]: 10 },
        also: WEIGHED,
      },
      {
        name: ['Setrika Saja', 'Ironing only', '仅熨烫'],
        price: 5_000,
        uses: { [BAG]: 1 },
        also: { ...WEIGHED, ...days(1), recipe_qty_basis: 'per_line' },
      },
    ],
  ],
  [
    ['Satuan', 'By the piece', '按件'],
    [
      {
        name: ['Bed Cover', 'Bed cover', '床罩'],
        price: 35_000,
        uses: { [DETERGENT]: 80, [SOFTENER]: 40, [BAG]: 1 },
        also: days(3),
      },
      {
        name: ['Jas', 'Suit', '西装'],
        price: 40_000,
        uses: { [DETERGENT]: 30, [STARCH]: 15, [BAG]: 1 },
        also: days(3),
      },
      {
        name: ['Sepatu', 'Shoes', '鞋子'],
        price: 45_000,
        uses: { [DETERGENT]: 40, [BAG]: 1 },
        also: days(3),
      },
      { name: ['Boneka Besar', 'Large soft toy', '大号玩偶'], price: 30_000, uses: {}, also: days(3) },
    ],
  ],
  [
    ['Jahit', 'Mending', '缝补'],
    [
      {
        name: ['Ganti Ritsleting', 'New zip', '换拉链'],
        price: 25_000,
        uses: {},
        also: { ...days(3), price_is_minimum: true },
      },
    ],
  ],
];

/**
 * Compared with the Indonesian name of each wash, so renaming that wash means changing this too.
 */
const FASTER = 'Cuci Setrika';

/** Six hours instead of two days. */
function addExpress(db: SampleShop['db'], item_id: string): void {
  // Nobody has to choose, and at most one speed can be taken.
  const group = db.insert(modifierGroups, {
    name_localized: names(['Kecepatan', 'Speed', '速度']),
    is_required: false,
    selection_min: 0,
    selection_max: 1,
    display_order: 1,
  });
  // Adds 4,000 to the price and brings its own turnaround of 360 minutes, against the 2,880 of the
  // wash.
  db.insert(modifiers, {
    group_id: group.id,
    name_localized: names(['Ekspres 6 jam', 'Express, 6 hours', '加急 6 小时']),
    price_delta_minor: 4_000,
    display_order: 1,
    turnaround_minutes: 360,
  });
  db.insert(itemModifierGroups, { item_id, group_id: group.id });
}

/** On the shelf, to be bought along. */
function addGoods({ db, outlet, now }: SampleShop): void {
  // One past the last wash category: with three of those it comes fourth.
  const category_id = db.insert(categories, {
    name_localized: names(['Barang', 'Goods', '商品']),
    display_order: WASHES.length + 1,
  }).id;
  // Spread into both the item and its variant, so the two cannot drift apart.
  const price = { unit_price_minor: 15_000 };
  const { id: item_id } = addItem(db, {
    name_localized: names(['Pewangi', 'Fabric scent', '香氛']),
    category_id,
    kind: 'good',
    revenue_class: 'goods',
    is_sellable: true,
    is_inventory_tracked: true,
    ...price,
  });
  const { id: item_variant_id } = db.insert(itemVariants, { item_id, ...price });
  // Stock is counted on the variant, not on the item, so the variant has to exist first.
  bookCount(db, { outlet_id: outlet.id, item_variant_id, counted: 12, at: now.toISOString() });
}

const names = ([id, en, zh]: SampleName) => ({ 'id-ID': id, 'en-US': en, 'zh-CN': zh });

/** What the laundry offers, and what each wash uses up. One has no recipe yet. */
export function addWashes(shop: SampleShop): void {
  const { db, outlet, now } = shop;
  // From a supply's Indonesian name to its variant id; filled by the first loop, read by the
  // second.
  const sizes = new Map<string, string>();
  for (const [name, base_unit_label, unit_cost_minor, reorder_threshold, counted] of USED_UP) {
    // Supplies are tracked but not sold, hence the price of zero; their value lies in the unit
    // cost.
    const { id: item_id } = addItem(db, {
      name_localized: names(name),
      kind: 'good',
      is_sellable: false,
      is_inventory_tracked: true,
      unit_price_minor: 0,
      base_unit_label,
      unit_cost_minor,
      reorder_threshold,
    });
    const { id: item_variant_id } = db.insert(itemVariants, { item_id, unit_price_minor: 0 });
    sizes.set(name[0], item_variant_id);
    bookCount(db, { outlet_id: outlet.id, item_variant_id, counted, at: now.toISOString() });
  }
  for (const [index, [category, washes]] of WASHES.entries()) {
    const category_id = db.insert(categories, {
      name_localized: names(category),
      display_order: index + 1,
    }).id;
    for (const { name, price: unit_price_minor, uses, also } of washes) {
      const { id: item_id } = addItem(db, {
        name_localized: names(name),
        kind: 'service',
        revenue_class: 'service',
        is_sellable: true,
        category_id,
        unit_price_minor,
        ...also,
      });
      // The recipe hangs on this variant, not on the item.
      const { id: parent_variant_id } = db.insert(itemVariants, { item_id, unit_price_minor });
      if (name[0] === FASTER) addExpress(db, item_id);
      // A wash with empty `uses` gets no recipe rows.
      for (const [used, quantity] of Object.entries(uses)) {
        // Each key of `uses` must have a row in `USED_UP`; the `!` only quiets the compiler.
        const component_item_variant_id = sizes.get(used)!;
        db.insert(recipeRows, { parent_variant_id, component_item_variant_id, quantity: String(quantity) });
      }
    }
  }
  addGoods(shop);
}
