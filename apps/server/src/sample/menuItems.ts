/** In Indonesian, English and Chinese. */
export type SampleName = [id: string, en: string, zh: string];

/**
 * The Indonesian name doubles as the key by which items find their category, and the position here
 * sets the display order, from 1 for "Kopi" to 4 for "Kue".
 */
export const SAMPLE_CATEGORIES: SampleName[] = [
  ['Kopi', 'Coffee', '咖啡'],
  ['Non-Kopi', 'Other drinks', '其他饮品'],
  ['Roti', 'Bread', '面包'],
  ['Kue', 'Cakes', '蛋糕'],
];

/**
 * A set of options offered with an item. There is no minimum here, because `addGroup` makes each
 * group optional.
 */
export interface SampleGroup {
  name: SampleName;
  /** How many may be taken. */
  max: number;
  /**
   * The price is added to that of the item, so 0 means that the choice costs nothing extra.
   */
  options: [name: SampleName, price: number][];
}

/**
 * `satisfies` checks the shape but keeps the exact keys, so an item can only name a group that
 * exists here. The order of the keys becomes the display order. "Tambahan" is the only group with
 * a `max` above 1, and that is what lets `addGroup` allow quantities in it.
 */
export const SAMPLE_GROUPS = {
  sugar: {
    name: ['Gula', 'Sugar', '糖度'],
    max: 1,
    options: [
      [['Gula sedikit', 'Less sugar', '少糖'], 0],
      [['Tanpa gula', 'No sugar', '免糖'], 0],
    ],
  },
  milk: {
    name: ['Susu', 'Milk', '奶'],
    max: 1,
    options: [
      [['Susu oat', 'Oat milk', '燕麦奶'], 6_000],
      [['Susu kedelai', 'Soy milk', '豆奶'], 4_000],
    ],
  },
  shot: {
    name: ['Tambahan', 'Extras', '加料'],
    max: 2,
    options: [
      [['Shot espresso', 'Espresso shot', '浓缩咖啡'], 5_000],
      [['Jeli kopi', 'Coffee jelly', '咖啡冻'], 4_000],
    ],
  },
} satisfies Record<string, SampleGroup>;

/**
 * What an item may leave out is simply not set, or not created, by `addToMenu`. A new optional
 * field has no effect until it is handled there.
 */
export interface SampleItem {
  name: SampleName;
  /**
   * Before tax, as `addMenu` switches tax-inclusive prices off. It is also the price of the
   * regular size.
   */
  price: number;
  /**
   * Has to list the same Indonesian names as `SAMPLE_CATEGORIES`. The type is written out by hand,
   * so a category added there must be added here before an item can use it.
   */
  category: 'Kopi' | 'Non-Kopi' | 'Roti' | 'Kue';
  /** A file of `menuPictures`. */
  picture: string;
  /**
   * Two colours stored with the photo, the lighter one first in each sample item.
   */
  ground: [string, string];
  /**
   * Keys of `SAMPLE_GROUPS`. Each one becomes a link between item and group; their order here does
   * not change the display order, which belongs to the groups.
   */
  groups?: (keyof typeof SAMPLE_GROUPS)[];
  /** What a large one costs; without it there is only one size. */
  large?: number;
  /** A few words for guests. */
  subtitle?: SampleName;
  /**
   * Stored as a date 30 days ahead rather than as a flag, so it ends by itself.
   */
  isSoldOut?: boolean;
  /** What the house is known for. */
  isSignature?: boolean;
  /**
   * Passed on to the item unchanged; left out, nothing is stored about allergens.
   */
  allergens?: string[];
  /** Counted, and this many are left. */
  stock?: number;
  /** From six on, each one costs this. */
  bySix?: number;
}

/**
 * One array shared by all the baked items, so changing it in place would change each of them.
 */
const BAKED = ['gluten', 'milk', 'egg'];

/**
 * Between them the items show each optional field at least once. The brownie, with 3 left, is the
 * only one that starts below the reorder threshold of 5. The doughnut alone has a price from six
 * on, and the cinnamon roll alone is sold out. Stock and a large size are kept apart, since
 * `addToMenu` counts only the regular size.
 */
export const SAMPLE_ITEMS: SampleItem[] = [
  {
    name: ['Es Kopi Susu Aren', 'Iced Palm Sugar Latte', '冰棕榈糖拿铁'],
    price: 28_000,
    subtitle: ['Dingin dan creamy', 'Cold and creamy', '冰爽香滑'],
    category: 'Kopi',
    picture: 'kopisusu',
    ground: ['#F6EBDC', '#EEDCC6'],
    allergens: ['milk'],
    groups: ['sugar', 'milk', 'shot'],
    isSignature: true,
  },
  {
    name: ['Es Americano', 'Iced Americano', '冰美式'],
    price: 24_000,
    category: 'Kopi',
    picture: 'americano',
    ground: ['#F1E9E2', '#E6D8CC'],
    groups: ['shot'],
    large: 29_000,
  },
  {
    name: ['Cappuccino', 'Cappuccino', '卡布奇诺'],
    price: 32_000,
    category: 'Kopi',
    picture: 'cappuccino',
    ground: ['#F3EDE3', '#E9DCCB'],
    allergens: ['milk'],
    groups: ['milk', 'shot'],
  },
  {
    name: ['Kafe Latte', 'Caffè Latte', '拿铁'],
    price: 32_000,
    category: 'Kopi',
    picture: 'latte',
    ground: ['#ECF0EC', '#DFE7E2'],
    allergens: ['milk'],
    groups: ['milk', 'shot'],
    large: 38_000,
  },
  {
    name: ['Croissant Mentega', 'Butter Croissant', '黄油可颂'],
    price: 26_000,
    category: 'Roti',
    picture: 'croissant',
    ground: ['#FBF0DC', '#F5E1C0'],
    allergens: BAKED,
    stock: 18,
  },
  {
    name: ['Roti Bakar Srikaya', 'Kaya Toast', '咖椰吐司'],
    price: 24_000,
    category: 'Roti',
    picture: 'rotibakar',
    ground: ['#F3F1DC', '#E8E5C3'],
    allergens: BAKED,
  },
  {
    name: ['Donat Gula', 'Sugar Doughnut', '糖霜甜甜圈'],
    price: 12_000,
    category: 'Kue',
    picture: 'donat',
    ground: ['#F8EEE3', '#EFDDCB'],
    allergens: BAKED,
    bySix: 11_000,
    stock: 24,
  },
  {
    name: ['Roti Kayu Manis', 'Cinnamon Roll', '肉桂卷'],
    price: 27_000,
    category: 'Roti',
    picture: 'kayumanis',
    ground: ['#F7EADF', '#EDD6C4'],
    allergens: BAKED,
    isSoldOut: true,
  },
  {
    name: ['Es Matcha Latte', 'Iced Matcha Latte', '冰抹茶拿铁'],
    price: 34_000,
    category: 'Non-Kopi',
    picture: 'matcha',
    ground: ['#EEF3E1', '#DFE9C9'],
    allergens: ['milk'],
    groups: ['sugar', 'milk'],
  },
  {
    name: ['Es Teh Lemon', 'Iced Lemon Tea', '冰柠檬茶'],
    price: 18_000,
    category: 'Non-Kopi',
    picture: 'lemon',
    ground: ['#FDF3D9', '#F8E5B6'],
    groups: ['sugar'],
  },
  {
    name: ['Es Cokelat', 'Iced Chocolate', '冰巧克力'],
    price: 30_000,
    category: 'Non-Kopi',
    picture: 'cokelat',
    ground: ['#F2E8E2', '#E6D5CB'],
    allergens: ['milk'],
    groups: ['sugar', 'milk'],
  },
  {
    name: ['Brownies Panggang', 'Baked Brownie', '布朗尼'],
    price: 22_000,
    category: 'Kue',
    picture: 'brownies',
    ground: ['#F0E8E3', '#E2D3CA'],
    allergens: BAKED,
    stock: 3,
  },
  {
    name: ['Bolu Pandan', 'Pandan Cake', '斑斓蛋糕'],
    price: 20_000,
    category: 'Kue',
    picture: 'pandan',
    ground: ['#EFF4E2', '#E0EBCB'],
    allergens: BAKED,
    stock: 12,
  },
  {
    name: ['Roti Sobek Keju', 'Cheese Pull-Apart Bread', '芝士手撕面包'],
    price: 25_000,
    category: 'Roti',
    picture: 'sobek',
    ground: ['#FAEFDC', '#F3DFBF'],
    allergens: BAKED,
    stock: 9,
  },
  {
    name: ['Kukis Cokelat', 'Chocolate Chip Cookie', '巧克力曲奇'],
    price: 15_000,
    category: 'Kue',
    picture: 'kukis',
    ground: ['#F7EDE0', '#ECDCC7'],
    allergens: BAKED,
    stock: 30,
  },
  {
    name: ['Kopi Tubruk', 'Javanese Black Coffee', '爪哇黑咖啡'],
    price: 16_000,
    category: 'Kopi',
    picture: 'tubruk',
    ground: ['#F0EBE6', '#E3DAD1'],
    groups: ['sugar'],
  },
  {
    name: ['Susu Stroberi', 'Strawberry Milk', '草莓牛奶'],
    price: 26_000,
    category: 'Non-Kopi',
    picture: 'rose',
    ground: ['#FBECEC', '#F5DADA'],
    allergens: ['milk'],
    groups: ['sugar'],
  },
];
