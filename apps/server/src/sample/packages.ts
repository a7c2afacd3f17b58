/*
 * Puts two bundles on the menu from a constant list. Each becomes an item of kind 'bundle' with a
 * picture, one variant at the same price, a slot for each choice and an option for each dish that
 * may fill it. Dishes and categories are found by their Indonesian name, so both have to be in the
 * database before addPackages runs, and renaming one there means renaming it here.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { slotOptions, slots } from '../catalog/bundleRows.ts';
import { categories } from '../catalog/categories.ts';
import { keepItemPhoto } from '../catalog/itemPhotos.ts';
import { addItem, items, itemVariants } from '../catalog/itemRows.ts';
import type { SampleName } from './menuItems.ts';
import type { SampleShop } from './sampleShop.ts';

interface SamplePackage {
  name: SampleName;
  price: number;
  category: 'Roti' | 'Kopi';
  picture: string;
  ground: [string, string];
  /**
   * An option without an upcharge costs nothing extra, and the size is the Indonesian name of a
   * variant.
   */
  choices: { name: string; pick: number; options: [item: string, upcharge?: number, size?: 'Besar'][] }[];
}

/**
 * Both coffees of the set for two share this one list, so a change here reaches both slots.
 */
const COFFEE: SamplePackage['choices'][number]['options'] = [
  ['Cappuccino'],
  ['Kafe Latte'],
  ['Es Americano'],
  ['Es Kopi Susu Aren', 2_000],
];

const PACKAGES: SamplePackage[] = [
  {
    name: ['Paket Sarapan', 'Breakfast Set', '早餐套餐'],
    price: 45_000,
    category: 'Roti',
    picture: 'croissant',
    ground: ['#FBF0DC', '#F5E1C0'],
    choices: [
      {
        name: 'Minuman',
        pick: 1,
        options: [['Cappuccino'], ['Es Matcha Latte', 2_000], ['Kafe Latte', 6_000, 'Besar']],
      },
      { name: 'Roti', pick: 1, options: [['Croissant Mentega'], ['Roti Kayu Manis', 1_000]] },
    ],
  },
  {
    name: ['Paket Ngopi Berdua', 'Coffee for Two', '双人咖啡套餐'],
    price: 75_000,
    category: 'Kopi',
    picture: 'latte',
    ground: ['#ECF0EC', '#DFE7E2'],
    choices: [
      { name: 'Kopi pertama', pick: 1, options: COFFEE },
      { name: 'Kopi kedua', pick: 1, options: COFFEE },
      {
        name: 'Kue',
        pick: 2,
        options: [['Donat Gula'], ['Bolu Pandan'], ['Kukis Cokelat'], ['Brownies Panggang', 3_000]],
      },
    ],
  },
];

/** What the café sells together. */
export function addPackages({ db }: SampleShop): void {
  const idOf = new Map(db.list(items).map(({ id, name_localized }) => [name_localized['id-ID'], id]));
  const categoryOf = new Map(
    db.list(categories).map(({ id, name_localized }) => [name_localized['id-ID'], id]),
  );
  for (const { name, price: unit_price_minor, category, picture, ground, choices } of PACKAGES) {
    const photo = readFileSync(join(import.meta.dirname, 'menuPictures', `${picture}.webp`));
    const { id: item_id } = addItem(db, {
      name_localized: { 'id-ID': name[0], 'en-US': name[1], 'zh-CN': name[2] },
      kind: 'bundle',
      category_id: categoryOf.get(category)!,
      unit_price_minor,
      is_sellable: true,
      image_url: keepItemPhoto(db, photo),
      image_ground: ground,
    });
    db.insert(itemVariants, { item_id, unit_price_minor });
    for (const [display_order, choice] of choices.entries()) {
      // One number serves as least and most, so a guest takes exactly that many: two of the four
      // cakes in the set for two.
      const { pick: min_pick, pick: max_pick, options } = choice;
      const { id: slot_id } = db.insert(slots, {
        item_id,
        name: choice.name,
        min_pick,
        max_pick,
        display_order,
      });
      for (const [at, [item, upcharge_minor = 0, size]] of options.entries()) {
        const sizes = db.list(itemVariants, { item_id: idOf.get(item)! });
        // 'Besar' finds the variant of that name. Without a size, undefined matches a variant that
        // has no Indonesian name; when nothing matches, the first one listed is taken.
        const { id } = sizes.find(({ name_localized }) => name_localized?.['id-ID'] === size) ?? sizes[0]!;
        db.insert(slotOptions, { slot_id, item_variant_id: id, upcharge_minor, display_order: at });
      }
    }
  }
}
