/*
 * Fills the hall's catalogue with drinks and food from one table of names and prices. A category
 * is stored before its items, because they carry its id, and an item before its variant for the
 * same reason. addHallRentals later finds these dishes by their Indonesian name, so this has to
 * run before it.
 */
import { categories } from '../../catalog/categories.ts';
import { addItem, itemVariants } from '../../catalog/itemRows.ts';
import type { SampleName } from '../menuItems.ts';
import type { SampleShop } from '../sampleShop.ts';

const MENU: [category: SampleName, items: [name: SampleName, price: number][]][] = [
  [
    ['Minuman', 'Drinks', '饮料'],
    [
      [['Es teh', 'Iced tea', '冰茶'], 8_000],
      [['Kopi susu', 'Milk coffee', '牛奶咖啡'], 18_000],
      [['Air mineral', 'Water', '矿泉水'], 6_000],
      [['Soda gembira', 'Pink soda', '粉红苏打'], 20_000],
    ],
  ],
  [
    ['Makanan', 'Food', '小吃'],
    [
      [['Kentang goreng', 'French fries', '薯条'], 22_000],
      [['Mi goreng telur', 'Fried noodles with egg', '鸡蛋炒面'], 20_000],
      [['Pisang goreng', 'Fried banana', '炸香蕉'], 15_000],
      [['Sosis bakar', 'Grilled sausage', '烤香肠'], 18_000],
    ],
  ],
];

const names = ([id, en, zh]: SampleName) => ({ 'id-ID': id, 'en-US': en, 'zh-CN': zh });

/** What players eat and drink; packages name two of these. */
export function addHallMenu({ db }: SampleShop): void {
  for (const [index, [category, items]] of MENU.entries()) {
    // Counted from 1, so Minuman gets 1 and Makanan 2.
    const { id: category_id } = db.insert(categories, {
      name_localized: names(category),
      display_order: index + 1,
    });
    for (const [name, unit_price_minor] of items) {
      const { id: item_id } = addItem(db, {
        name_localized: names(name),
        kind: 'menu_item',
        category_id,
        unit_price_minor,
        is_sellable: true,
      });
      // The price is repeated on a single variant; menuOf in rentals.ts skips an item without one.
      db.insert(itemVariants, { item_id, unit_price_minor });
    }
  }
}
