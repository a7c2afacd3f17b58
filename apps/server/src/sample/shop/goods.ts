/*
 * Fills the shop with categories, items, sizes, barcodes, price tiers, serial numbers and opening
 * counts. addGoods walks SHELVES in order and hands each entry to addToShelf, which writes the
 * item first, since the other rows point to its id, and then one variant for each size. Goods
 * without sizes get one variant too, because stock, serials and tiers hang on a variant. The
 * Indonesian names also serve as keys by which the shop's offers and orders find the goods.
 */
import { tempOutDefaultUntil } from '@meradin/domain/catalog/tempOut';
import type { DualUnit } from '@meradin/wire/catalog/dualUnit';
import { categories } from '../../catalog/categories.ts';
import { addItem, type ItemRow, itemTempOuts, itemVariants, qtyPriceTiers } from '../../catalog/itemRows.ts';
import type { NewRow } from '../../core/store/table.ts';
import { bookCount } from '../../stock/ledger.ts';
import { addSerial } from '../../stock/serials.ts';
import type { SampleName } from '../menuItems.ts';
import type { SampleShop } from '../sampleShop.ts';

/**
 * One variant of an item. Goods without sizes are turned into a single nameless one from their own
 * price, count and code.
 */
interface Size {
  name?: string;
  price: number;
  left: number | null;
  code?: number | undefined;
}

interface Goods {
  name: SampleName;
  price: number;
  code?: number;
  /** How many there are; null where nobody has counted yet. */
  left: number | null;
  /** Of what is counted in them beside its weight. */
  pieces?: number;
  /** From so many on, each costs so much. */
  from?: [count: number, price: number];
  /**
   * Where this is set, each variant takes price, count and code from here. The left and code of
   * the goods themselves are then not read, and their price serves only the item and its cost.
   */
  sizes?: Size[];
  /**
   * Written again for each variant, so this suits goods with one size.
   */
  serials?: string[];
  /** Somebody at the till has said so. */
  isOutToday?: true;
  /**
   * Spread last over the item's columns, so it can replace a default, as kind 'weight' does for
   * the loose rice.
   */
  also?: Partial<NewRow<ItemRow>>;
}

/** The till asks how many go, and warns before the last two. */
const CHICKENS: DualUnit = {
  label: 'ekor',
  ask_at_sale: true,
  nominal_qty_per_piece: '1.4',
  low_stock_unit: 'piece',
  reorder_threshold_pieces: 2,
};

/**
 * The place in this list gives a category its display order. A code may stand only once, or two
 * variants would share a barcode. Whoever changes an Indonesian name must change it where the
 * goods are looked up as well.
 */
const SHELVES: [category: SampleName, goods: Goods[]][] = [
  [
    ['Minuman', 'Drinks', '饮料'],
    [
      { name: ['Air Mineral 600 ml', 'Water 600 ml', '矿泉水 600毫升'], price: 4_000, code: 1, left: 48 },
      { name: ['Teh Melati Botol', 'Bottled jasmine tea', '瓶装茉莉花茶'], price: 5_000, code: 10, left: 36 },
      { name: ['Susu UHT 250 ml', 'Milk 250 ml', '纯牛奶 250毫升'], price: 7_000, code: 11, left: 30 },
      { name: ['Kopi Sachet', 'Instant coffee', '速溶咖啡'], price: 2_000, code: 12, left: 120 },
      { name: ['Jus Jeruk 1 L', 'Orange juice 1 L', '橙汁 1升'], price: 24_000, code: 13, left: 14 },
    ],
  ],
  [
    ['Sembako', 'Groceries', '粮油'],
    [
      {
        name: ['Mi Instan', 'Instant noodles', '方便面'],
        price: 3_500,
        code: 2,
        left: 240,
        from: [40, 3_100],
        also: { wholesale_price_minor: 3_200 },
      },
      {
        name: ['Beras Curah', 'Loose rice', '散装大米'],
        price: 15_500,
        left: 60,
        also: { kind: 'weight', weight_unit_label: 'kg' },
      },
      {
        name: ['Ayam Kampung', 'Free-range chicken', '土鸡'],
        price: 68_000,
        left: 8.4,
        pieces: 6,
        also: { kind: 'weight', weight_unit_label: 'kg', dual_unit: CHICKENS },
      },
      {
        name: ['Melon', 'Melon', '甜瓜'],
        price: 22_000,
        left: 4.2,
        pieces: 3,
        also: { kind: 'weight', weight_unit_label: 'kg', dual_unit: { label: 'buah' } },
      },
      { name: ['Telur 1 kg', 'Eggs 1 kg', '鸡蛋 1公斤'], price: 28_000, code: 14, left: 22 },
      { name: ['Minyak Goreng 1 L', 'Cooking oil 1 L', '食用油 1升'], price: 18_000, code: 15, left: 40 },
      { name: ['Gula Pasir 1 kg', 'Sugar 1 kg', '白糖 1公斤'], price: 18_000, code: 16, left: 35 },
      { name: ['Tepung Terigu 1 kg', 'Flour 1 kg', '面粉 1公斤'], price: 13_000, code: 17, left: 18 },
    ],
  ],
  [
    ['Makanan', 'Snacks', '零食'],
    [
      {
        name: ['Roti Tawar', 'White bread', '白吐司'],
        price: 16_000,
        code: 18,
        left: 4,
        also: { reorder_threshold: 5 },
      },
      { name: ['Biskuit Kelapa', 'Coconut biscuits', '椰子饼干'], price: 9_000, code: 19, left: 25 },
      { name: ['Keripik Singkong', 'Cassava crisps', '木薯片'], price: 10_000, code: 20, left: 28 },
      { name: ['Cokelat Batang', 'Chocolate bar', '巧克力棒'], price: 12_500, code: 21, left: 32 },
    ],
  ],
  [
    ['Rumah Tangga', 'Household', '日用品'],
    [
      { name: ['Sabun Mandi', 'Soap', '香皂'], price: 5_000, code: 22, left: 45 },
      { name: ['Sampo Sachet', 'Shampoo sachet', '袋装洗发水'], price: 1_000, code: 23, left: 150 },
      { name: ['Pasta Gigi', 'Toothpaste', '牙膏'], price: 12_000, code: 24, left: 26 },
      {
        name: [
          'Deterjen Bubuk Melati Isi Ulang 800 g',
          'Jasmine washing powder refill 800 g',
          '茉莉洗衣粉补充装 800克',
        ],
        price: 22_000,
        code: 25,
        left: 17,
      },
      { name: ['Tisu', 'Tissues', '纸巾'], price: 10_000, code: 26, left: 38 },
      {
        name: ['Lilin', 'Candle', '蜡烛'],
        price: 2_000,
        code: 27,
        left: 90,
        also: { min_order_qty: 6 },
      },
      {
        name: ['Payung Lipat', 'Folding umbrella', '折叠伞'],
        price: 45_000,
        code: 28,
        left: 2,
        also: { reorder_threshold: 3 },
      },
      { name: ['Termos 1 L', 'Flask 1 L', '保温瓶 1升'], price: 95_000, code: 29, left: null },
      {
        name: ['Senter', 'Torch', '手电筒'],
        price: 35_000,
        code: 30,
        left: 6,
        isOutToday: true,
      },
    ],
  ],
  [
    ['Pakaian', 'Clothes', '服装'],
    [
      {
        name: ['Kaos Polos', 'Plain T-shirt', '纯色T恤'],
        price: 65_000,
        left: 0,
        // Customers wait for their size.
        also: { preorder_enabled: true },
        sizes: [
          { name: 'S', price: 65_000, left: 5, code: 3 },
          { name: 'M', price: 65_000, left: 0, code: 4 },
          { name: 'L', price: 70_000, left: 3, code: 5 },
        ],
      },
    ],
  ],
  [
    ['Elektronik', 'Electronics', '电子'],
    [
      {
        name: ['Power Bank', 'Power bank', '充电宝'],
        price: 189_000,
        code: 6,
        left: 3,
        serials: ['PB-7Q41', 'PB-7Q42', 'PB-7Q58'],
        also: { tracks_serials: true },
      },
      { name: ['Kabel Data', 'Charging cable', '数据线'], price: 25_000, code: 31, left: 15 },
      { name: ['Baterai AA isi 2', 'AA batteries, 2', 'AA电池 2节'], price: 14_000, code: 32, left: 33 },
    ],
  ],
];

const names = ([id, en, zh]: SampleName) => ({ 'id-ID': id, 'en-US': en, 'zh-CN': zh });

/** Codes that begin with a 2 are for shops to give: no real article has one. */
export function sampleBarcode(number: number): string {
  // Twelve digits: the leading 2 and the number, filled up with zeros to eleven places. A longer
  // number would make the code too long.
  const digits = `2${String(number).padStart(11, '0')}`;
  // Digits at odd places, counted from 0, weigh three and the others one, as in EAN-13. For number
  // 1 the digits are 200000000001 and the sum is 2 + 3 = 5.
  const sum = [...digits].reduce((total, digit, at) => total + Number(digit) * (at % 2 ? 3 : 1), 0);
  // The check digit fills the sum up to a full ten: 5 needs 5 more, so number 1 becomes
  // 2000000000015. The outer remainder turns a 10 into 0, as for number 6, where the sum is 20.
  return `${digits}${(10 - (sum % 10)) % 10}`;
}

/** What stands on the shelves, with something for each way to sell it. */
export function addGoods(shop: SampleShop): void {
  const { db } = shop;
  for (const [index, [category, goods]] of SHELVES.entries()) {
    const { id: category_id } = db.insert(categories, {
      name_localized: names(category),
      display_order: index + 1,
    });
    for (const each of goods) addToShelf(shop, category_id, each);
  }
}

function addToShelf({ db, outlet, now }: SampleShop, category_id: string, goods: Goods): void {
  const { name, price, code, left, from, also } = goods;
  // The cost is rounded to a step of 50: a price of 15,500 gives 12,400.
  const item = addItem(db, {
    name_localized: names(name),
    kind: 'good',
    category_id,
    unit_price_minor: price,
    // Roughly what a wholesaler asks.
    unit_cost_minor: Math.round((price * 0.8) / 50) * 50,
    is_sellable: true,
    is_inventory_tracked: true,
    apply_ppn: true,
    ...also,
  });
  // Being out is a row for this outlet, not a column of the item, and its end is reckoned from the
  // first start.
  if (goods.isOutToday) {
    const temp_out_until = tempOutDefaultUntil(now, outlet);
    db.insert(itemTempOuts, { item_id: item.id, outlet_id: outlet.id, temp_out_until });
  }
  const sizes: Size[] = goods.sizes ?? [{ price, left, code }];
  for (const size of sizes) {
    // A missing name or code spreads to nothing, so that column is left out. A code of 0 would
    // count as missing too.
    const variant = db.insert(itemVariants, {
      item_id: item.id,
      unit_price_minor: size.price,
      ...(size.name && { name_localized: { 'id-ID': size.name } }),
      ...(size.code && { barcode: sampleBarcode(size.code) }),
    });
    // The tier is set on each variant: noodles cost 3,500 apiece, and 3,100 from 40 on.
    if (from) {
      const [min_qty, unit_price_minor] = from;
      db.insert(qtyPriceTiers, {
        item_id: item.id,
        item_variant_id: variant.id,
        min_qty,
        unit_price_minor,
        is_active: true,
      });
    }
    for (const serial_no of goods.serials ?? []) {
      addSerial(db, { outlet_id: outlet.id, item_variant_id: variant.id, serial_no });
    }
    // Null and 0 differ: the flask at null gets no count here, while T-shirt M at 0 is booked as
    // counted, with none left. The variant, its tiers and its serials are already written by now.
    if (size.left === null) continue;
    const shelf = { outlet_id: outlet.id, item_variant_id: variant.id };
    const { pieces } = goods;
    // Pieces go with the weight where both are known, as for 8.4 kg of chicken in 6 pieces; for
    // other goods they are undefined.
    bookCount(db, { ...shelf, counted: size.left, pieces, at: now.toISOString() });
  }
}
