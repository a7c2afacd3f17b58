/*
 * Builds the barber's catalogue from two tables, first the services by category, then the goods
 * with their stock. Each entry becomes an item with one variant, or with one per size. Past sales,
 * the queue and the commission rates find these items by their Indonesian names, so those must
 * stay in step.
 */
import { categories } from '../../catalog/categories.ts';
import { addItem, type ItemRow, itemVariants } from '../../catalog/itemRows.ts';
import type { NewRow } from '../../core/store/table.ts';
import { bookCount } from '../../stock/ledger.ts';
import type { SampleName } from '../menuItems.ts';
import type { SampleShop } from '../sampleShop.ts';

interface Offer {
  name: SampleName;
  price: number;
  /**
   * Left out where the sizes bring their own times, or where the offer can't be booked at all.
   */
  minutes?: number;
  sizes?: [name: string, price: number, minutes: number][];
  /**
   * Spread last into the new item, so it wins over the values set for every service.
   */
  also?: Partial<NewRow<ItemRow>>;
}

const SERVICES: [category: SampleName, services: Offer[]][] = [
  [
    ['Potong', 'Cuts', '剪发'],
    [
      { name: ['Potong dewasa', 'Haircut', '成人剪发'], price: 50_000, minutes: 30 },
      { name: ['Potong + keramas', 'Cut and wash', '洗剪'], price: 65_000, minutes: 45 },
      { name: ['Potong anak', 'Children’s cut', '儿童剪发'], price: 40_000, minutes: 25 },
      { name: ['Cukur jenggot', 'Beard trim', '修胡须'], price: 30_000, minutes: 20 },
      { name: ['Cukur rambut bayi', 'Baby’s first cut', '婴儿剃发'], price: 75_000, minutes: 30 },
      {
        name: ['Paket ayah dan anak, potong + keramas', 'Father and child, cut and wash', '父子洗剪套餐'],
        price: 110_000,
        minutes: 75,
      },
    ],
  ],
  [
    ['Warna', 'Colour', '染烫'],
    [
      {
        name: ['Semir', 'Colouring', '染发'],
        price: 120_000,
        minutes: 60,
        also: { price_is_minimum: true },
      },
      {
        name: ['Smoothing', 'Smoothing', '拉直'],
        price: 250_000,
        sizes: [
          ['Pendek', 250_000, 90],
          ['Sedang', 350_000, 120],
          ['Panjang', 450_000, 150],
        ],
      },
    ],
  ],
  [
    ['Perawatan', 'Care', '护理'],
    [
      { name: ['Keramas', 'Hair wash', '洗头'], price: 25_000, minutes: 15 },
      { name: ['Pijat kepala', 'Head massage', '头部按摩'], price: 35_000, minutes: 15 },
      { name: ['Creambath', 'Cream bath', '倒膜护理'], price: 90_000, minutes: 60 },
      {
        name: ['Panggilan ke rumah', 'Home visit', '上门费'],
        price: 50_000,
        also: { staff_mode: 'none' },
      },
    ],
  ],
];

/**
 * The last number is the stock on hand. With a reorder threshold of 3, the entries with 2 and 0
 * lie below it.
 */
const GOODS: [name: SampleName, price: number, left: number][] = [
  [['Pomade', 'Pomade', '发油'], 85_000, 14],
  [['Tonik', 'Hair tonic', '生发水'], 60_000, 2],
  [['Minyak kemiri', 'Candlenut oil', '石栗油'], 45_000, 0],
  [['Sisir saku', 'Pocket comb', '口袋梳'], 15_000, 22],
  [['Sampo anti ketombe', 'Anti-dandruff shampoo', '去屑洗发水'], 38_000, 9],
  [['Handuk kecil', 'Small towel', '小毛巾'], 20_000, 17],
];

/**
 * Relies on the order Indonesian, English, Chinese within each name.
 */
const names = ([id, en, zh]: SampleName) => ({ 'id-ID': id, 'en-US': en, 'zh-CN': zh });

/** What the barber does, and what stands on the shelf beside the mirror. */
export function addServices({ db, outlet, now }: SampleShop): void {
  const inCategory = (name: SampleName, display_order: number) =>
    db.insert(categories, { name_localized: names(name), display_order }).id;

  for (const [at, [category, services]] of SERVICES.entries()) {
    const category_id = inCategory(category, at + 1);
    for (const { name, price: unit_price_minor, minutes, sizes, also } of services) {
      // An offer with sizes takes the time of its first size, so Smoothing gets 90 minutes. The
      // home visit has neither minutes nor sizes, so it isn't bookable and has no duration.
      const { id: item_id } = addItem(db, {
        name_localized: names(name),
        category_id,
        unit_price_minor,
        is_sellable: true,
        kind: 'service',
        revenue_class: 'service',
        bookable: minutes !== undefined || sizes !== undefined,
        duration_minutes: minutes ?? sizes?.[0]?.[2],
        ...also,
      });
      // Without sizes there is still one nameless variant at the item's price, as order lines and
      // stock refer to variants.
      if (!sizes) db.insert(itemVariants, { item_id, unit_price_minor });
      for (const [size, price, duration_minutes] of sizes ?? []) {
        const name_localized = { 'id-ID': size };
        db.insert(itemVariants, { item_id, name_localized, unit_price_minor: price, duration_minutes });
      }
    }
  }

  // Goods come after the service categories: with three of those, this one is shown fourth.
  const category_id = inCategory(['Barang', 'Goods', '商品'], SERVICES.length + 1);
  for (const [name, unit_price_minor, left] of GOODS) {
    // The cost is 60 % of the price, rounded to the nearest 500: 38_000 gives 22_800, which
    // becomes 23_000.
    const { id: item_id } = addItem(db, {
      name_localized: names(name),
      category_id,
      unit_price_minor,
      is_sellable: true,
      kind: 'good',
      revenue_class: 'goods',
      is_inventory_tracked: true,
      reorder_threshold: 3,
      unit_cost_minor: Math.round((unit_price_minor * 0.6) / 500) * 500,
    });
    const { id: item_variant_id } = db.insert(itemVariants, { item_id, unit_price_minor });
    // Stock starts as a count made now, and a count of 0 is booked as well.
    bookCount(db, { outlet_id: outlet.id, item_variant_id, counted: left, at: now.toISOString() });
  }
}
