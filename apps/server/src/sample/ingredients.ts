/*
 * Stocks the café with ingredients that are tracked but not sold. Each entry becomes an item with
 * its cost, threshold and pack, then one variant for each size, since stock is counted by variant.
 * What is left is booked as a count through the stock ledger, and a variant that nobody has
 * counted gets no booking at all.
 */
import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import { addItem, itemVariants } from '../catalog/itemRows.ts';
import { bookCount } from '../stock/ledger.ts';
import type { SampleName } from './menuItems.ts';
import type { SampleShop } from './sampleShop.ts';

interface Ingredient {
  name: SampleName;
  /**
   * Cost, minimum, what is left and the pack factor are all in this unit.
   */
  unit: 'gram' | 'ml' | 'pcs';
  /** Of one of these. Nobody has entered it for the newest. */
  cost?: number;
  /**
   * The beans have 1,800 left against 3,000, so they are below it.
   */
  minimum: number;
  /** By size where there are several; null where nobody has counted yet. */
  left: number | null | Record<string, number>;
  /** What it comes in, and how much is in one. */
  pack?: [label: string, factor: number];
}

/**
 * A zero in left is a real count, as for the oat milk; only null means uncounted.
 */
const INGREDIENTS: Ingredient[] = [
  {
    name: ['Biji Kopi House Blend', 'House blend beans', '拼配咖啡豆'],
    unit: 'gram',
    cost: 180,
    minimum: 3000,
    left: 1800,
    pack: ['sak', 5000],
  },
  {
    name: ['Susu UHT', 'UHT milk', '常温牛奶'],
    unit: 'ml',
    cost: 18,
    minimum: 12_000,
    left: 8000,
    pack: ['karton', 12_000],
  },
  {
    name: ['Susu Oat', 'Oat milk', '燕麦奶'],
    unit: 'ml',
    cost: 42,
    minimum: 6000,
    left: 0,
    pack: ['karton', 6000],
  },
  {
    name: ['Gula Aren Cair', 'Liquid palm sugar', '棕榈糖浆'],
    unit: 'ml',
    // As much as the sugar that it is boiled from.
    cost: 40.8,
    minimum: 2000,
    left: 4500,
  },
  {
    name: ['Gula Aren Batok', 'Palm sugar blocks', '棕榈糖块'],
    unit: 'gram',
    cost: 48,
    minimum: 1000,
    left: 2500,
  },
  { name: ['Sirup Vanila', 'Vanilla syrup', '香草糖浆'], unit: 'ml', minimum: 750, left: null },
  { name: ['Bubuk Cokelat', 'Cocoa powder', '可可粉'], unit: 'gram', cost: 150, minimum: 1000, left: 2200 },
  { name: ['Bubuk Matcha', 'Matcha powder', '抹茶粉'], unit: 'gram', cost: 900, minimum: 300, left: 350 },
  { name: ['Daun Teh', 'Tea leaves', '茶叶'], unit: 'gram', cost: 120, minimum: 500, left: 900 },
  { name: ['Krim Kental', 'Whipping cream', '淡奶油'], unit: 'ml', cost: 65, minimum: 2000, left: 3000 },
  {
    name: ['Gelas Kertas', 'Paper cups', '纸杯'],
    unit: 'pcs',
    cost: 650,
    minimum: 200,
    left: { '8 oz': 365, '12 oz': 0 },
    pack: ['slop', 50],
  },
  {
    name: ['Tutup Gelas', 'Cup lids', '杯盖'],
    unit: 'pcs',
    cost: 250,
    minimum: 200,
    left: 420,
    pack: ['slop', 50],
  },
  {
    name: ['Sedotan Kertas', 'Paper straws', '纸吸管'],
    unit: 'pcs',
    cost: 120,
    minimum: 200,
    left: 800,
    pack: ['pak', 100],
  },
];

/** What the café cooks with: some of it is short, and one was never counted. */
export function addIngredients({ db, outlet, now }: SampleShop): void {
  for (const { name, unit, cost, minimum, left, pack } of INGREDIENTS) {
    const [id, en, zh] = name;
    // The cost is kept twice: 40.8 becomes 41 in whole rupiah, while the micros keep the fraction.
    // Without a cost neither field is set, so the item has an unknown cost and not one of zero.
    // Price is zero because nobody buys these directly.
    const item = addItem(db, {
      name_localized: { 'id-ID': id, 'en-US': en, 'zh-CN': zh },
      kind: 'good',
      unit_price_minor: 0,
      ...(cost && {
        unit_cost_minor: Math.round(cost),
        unit_cost_micros: Math.round(cost * MICROS_PER_RUPIAH),
      }),
      is_sellable: false,
      is_inventory_tracked: true,
      base_unit_label: unit,
      reorder_threshold: minimum,
      ...(pack && { alt_units: [{ label: pack[0], factor: pack[1] }] }),
    });
    // A single number or null becomes one size without a name. The second test is needed because
    // typeof null is also 'object'. The cups give two pairs, 8 oz with 365 and 12 oz with 0.
    const sizes = typeof left === 'object' && left ? Object.entries(left) : [['', left] as const];
    for (const [size, counted] of sizes) {
      // Stored even when uncounted, so that there is a variant to count later. Only a named size
      // gets a name of its own.
      const variant = db.insert(itemVariants, {
        item_id: item.id,
        unit_price_minor: 0,
        ...(size && { name_localized: { 'id-ID': size } }),
      });
      // Tests for null and not for a falsy value, so that a count of zero is still booked.
      if (counted === null) continue;
      const shelf = { outlet_id: outlet.id, item_variant_id: variant.id };
      bookCount(db, { ...shelf, counted, at: now.toISOString() });
    }
  }
}
