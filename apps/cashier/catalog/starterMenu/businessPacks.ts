import type { Vertical } from '@meradin/domain/outlet/vertical';

type PackNames = readonly [id: string, en: string, zh: string];

export interface PackOptions {
  name: PackNames;
  options: readonly PackNames[];
}

export interface PackItem {
  name: PackNames;
  /** Whole rupiah, as usual in such a place. */
  price: number;
  category: string;
  options?: PackOptions;
}

/** What one kind of business usually sells. */
export interface BusinessPack {
  slug: string;
  vertical: Vertical;
  /** In the order in which they stand on the menu. */
  items: readonly PackItem[];
}

type Row = [id: string, en: string, zh: string, price: number];

const section = (category: string, rows: readonly Row[], options?: PackOptions): PackItem[] =>
  rows.map(([id, en, zh, price]) => ({ name: [id, en, zh], price, category, ...(options && { options }) }));

const spicy: PackOptions = {
  name: ['Tingkat Pedas', 'Spice Level', '辣度'],
  options: [
    ['Tidak Pedas', 'Mild', '不辣'],
    ['Sedang', 'Medium', '中辣'],
    ['Pedas', 'Spicy', '辣'],
    ['Pedas Mantap', 'Extra Spicy', '特辣'],
  ],
};
const sweet: PackOptions = {
  name: ['Gula', 'Sugar', '糖度'],
  options: [
    ['Normal', 'Normal', '正常'],
    ['Sedikit', 'Less', '少糖'],
    ['Tanpa gula', 'None', '无糖'],
  ],
};

/** What the sections are called on an English and on a Chinese screen. */
export const SECTION_NAMES: Record<string, readonly [en: string, zh: string]> = {
  Kopi: ['Coffee', '咖啡'],
  'Non-Kopi': ['Other drinks', '其他饮品'],
  Makanan: ['Food', '餐食'],
  Minuman: ['Drinks', '饮料'],
  Kuah: ['Soups', '汤类'],
  Kue: ['Cakes', '蛋糕'],
  Lauk: ['Side dishes', '配菜'],
  'Nasi & Mie': ['Rice & noodles', '米饭和面'],
  Roti: ['Bread', '面包'],
  'Rumah Tangga': ['Household', '日用品'],
  Sembako: ['Staples', '粮油'],
  Layanan: ['Services', '服务'],
  Kiloan: ['By weight', '按公斤'],
  Satuan: ['By the piece', '按件'],
  Rambut: ['Hair', '头发'],
  'Wajah & Kuku': ['Face & nails', '面部和美甲'],
  Servis: ['Repairs', '维修'],
};

export const BUSINESS_PACKS: readonly BusinessPack[] = [
  {
    slug: 'coffee_shop',
    vertical: 'fnb',
    items: [
      ...section('Kopi', [
        ['Espresso', 'Espresso', '浓缩咖啡', 18_000],
        ['Americano', 'Americano', '美式咖啡', 22_000],
        ['Cappuccino', 'Cappuccino', '卡布奇诺', 28_000],
        ['Kafe Latte', 'Café Latte', '拿铁', 28_000],
        ['Kopi Tubruk', 'Tubruk Coffee', '印尼黑咖啡', 12_000],
      ]),
      ...section('Kopi', [['Es Kopi Susu', 'Iced Milk Coffee', '冰奶咖啡', 22_000]], sweet),
      ...section(
        'Non-Kopi',
        [
          ['Es Cokelat', 'Iced Chocolate', '冰巧克力', 25_000],
          ['Matcha Latte', 'Matcha Latte', '抹茶拿铁', 28_000],
          ['Es Teh Lemon', 'Iced Lemon Tea', '冰柠檬茶', 15_000],
        ],
        sweet,
      ),
      ...section('Non-Kopi', [['Air Mineral', 'Mineral Water', '矿泉水', 6_000]]),
      ...section('Makanan', [
        ['Croissant', 'Croissant', '牛角面包', 22_000],
        ['Roti Bakar Cokelat', 'Chocolate Toast', '巧克力烤面包', 18_000],
        ['Pisang Goreng', 'Fried Banana', '炸香蕉', 15_000],
        ['Kentang Goreng', 'French Fries', '薯条', 20_000],
      ]),
    ],
  },
  {
    slug: 'restoran_indonesia',
    vertical: 'fnb',
    items: [
      ...section(
        'Nasi & Mie',
        [
          ['Nasi Goreng', 'Fried Rice', '炒饭', 22_000],
          ['Nasi Goreng Spesial', 'Special Fried Rice', '特色炒饭', 28_000],
          ['Mie Goreng', 'Fried Noodles', '炒面', 20_000],
          ['Kwetiau Goreng', 'Fried Flat Noodles', '炒粿条', 22_000],
        ],
        spicy,
      ),
      ...section('Nasi & Mie', [['Nasi Putih', 'Steamed Rice', '白饭', 5_000]]),
      ...section(
        'Lauk',
        [
          ['Ayam Geprek', 'Smashed Fried Chicken', '印尼碎炸鸡', 18_000],
          ['Ayam Bakar', 'Grilled Chicken', '烤鸡', 25_000],
        ],
        spicy,
      ),
      ...section('Lauk', [
        ['Lele Goreng', 'Fried Catfish', '炸鲶鱼', 18_000],
        ['Sate Ayam', 'Chicken Satay', '鸡肉沙爹', 25_000],
        ['Tempe Mendoan', 'Fried Tempeh', '炸天贝', 10_000],
      ]),
      ...section('Kuah', [
        ['Soto Ayam', 'Chicken Soto', '鸡肉索托汤', 18_000],
        ['Bakso', 'Meatball Soup', '牛肉丸汤', 18_000],
      ]),
      ...section('Minuman', [
        ['Es Teh Manis', 'Sweet Iced Tea', '甜冰茶', 5_000],
        ['Es Jeruk', 'Iced Orange', '冰橙汁', 8_000],
        ['Kopi Hitam', 'Black Coffee', '黑咖啡', 6_000],
        ['Air Mineral', 'Mineral Water', '矿泉水', 5_000],
      ]),
    ],
  },
  {
    slug: 'bakery',
    vertical: 'fnb',
    items: [
      ...section('Roti', [
        ['Roti Tawar', 'White Bread', '白吐司', 18_000],
        ['Roti Cokelat', 'Chocolate Bun', '巧克力面包', 9_000],
        ['Roti Keju', 'Cheese Bun', '芝士面包', 10_000],
        ['Roti Sosis', 'Sausage Bun', '香肠面包', 12_000],
        ['Roti Sobek', 'Pull-apart Bread', '手撕面包', 20_000],
      ]),
      ...section('Kue', [
        ['Donat Gula', 'Sugar Doughnut', '糖霜甜甜圈', 7_000],
        ['Brownies', 'Brownies', '布朗尼', 15_000],
        ['Bolu Pandan', 'Pandan Sponge Cake', '班兰蛋糕', 15_000],
        ['Kue Lapis', 'Layer Cake', '千层糕', 12_000],
        ['Croissant', 'Croissant', '牛角面包', 18_000],
      ]),
      ...section('Minuman', [
        ['Kopi Susu', 'Milk Coffee', '奶咖啡', 15_000],
        ['Teh Hangat', 'Hot Tea', '热茶', 8_000],
        ['Air Mineral', 'Mineral Water', '矿泉水', 5_000],
      ]),
    ],
  },
  {
    slug: 'bubble_tea',
    vertical: 'fnb',
    items: section(
      'Minuman',
      [
        ['Brown Sugar Milk Tea', 'Brown Sugar Milk Tea', '黑糖奶茶', 22_000],
        ['Thai Tea', 'Thai Tea', '泰式奶茶', 15_000],
        ['Taro Milk Tea', 'Taro Milk Tea', '香芋奶茶', 20_000],
        ['Matcha Milk Tea', 'Matcha Milk Tea', '抹茶奶茶', 22_000],
        ['Lychee Tea', 'Lychee Tea', '荔枝茶', 18_000],
        ['Yakult Mangga', 'Mango Yakult', '芒果养乐多', 20_000],
        ['Es Teh Jumbo', 'Jumbo Iced Tea', '大杯冰茶', 8_000],
        ['Lemon Tea', 'Lemon Tea', '柠檬茶', 12_000],
      ],
      sweet,
    ),
  },
  {
    slug: 'retail',
    vertical: 'retail',
    items: [
      ...section('Minuman', [
        ['Air Mineral 600 ml', 'Mineral Water 600 ml', '矿泉水 600毫升', 4_000],
        ['Teh Botol', 'Bottled Tea', '瓶装茶', 5_000],
        ['Kopi Sachet', 'Instant Coffee', '速溶咖啡', 2_000],
        ['Susu UHT 250 ml', 'UHT Milk 250 ml', '纯牛奶 250毫升', 7_000],
      ]),
      ...section('Sembako', [
        ['Beras 5 kg', 'Rice 5 kg', '大米 5公斤', 75_000],
        ['Minyak Goreng 1 L', 'Cooking Oil 1 L', '食用油 1升', 18_000],
        ['Gula Pasir 1 kg', 'Sugar 1 kg', '白糖 1公斤', 18_000],
        ['Telur 1 kg', 'Eggs 1 kg', '鸡蛋 1公斤', 28_000],
        ['Tepung Terigu 1 kg', 'Flour 1 kg', '面粉 1公斤', 13_000],
      ]),
      ...section('Makanan', [
        ['Mi Instan', 'Instant Noodles', '方便面', 3_500],
        ['Roti Tawar', 'White Bread', '白吐司', 16_000],
        ['Biskuit', 'Biscuits', '饼干', 9_000],
        ['Keripik', 'Crisps', '薯片', 10_000],
      ]),
      ...section('Rumah Tangga', [
        ['Sabun Mandi', 'Soap', '香皂', 5_000],
        ['Sampo Sachet', 'Shampoo Sachet', '袋装洗发水', 1_000],
        ['Deterjen 800 g', 'Detergent 800 g', '洗衣粉 800克', 22_000],
        ['Pasta Gigi', 'Toothpaste', '牙膏', 12_000],
        ['Tisu', 'Tissues', '纸巾', 10_000],
      ]),
    ],
  },
  {
    slug: 'salon',
    vertical: 'service',
    items: [
      ...section('Rambut', [
        ['Potong Rambut Wanita', "Women's Haircut", '女士剪发', 60_000],
        ['Potong Rambut Anak', "Children's Haircut", '儿童剪发', 35_000],
        ['Cuci & Blow', 'Wash & Blow-Dry', '洗发吹干', 50_000],
        ['Creambath', 'Cream Bath', '头发护理', 85_000],
        ['Cat Rambut', 'Hair Colouring', '染发', 250_000],
        ['Smoothing', 'Hair Smoothing', '拉直', 350_000],
      ]),
      ...section('Wajah & Kuku', [
        ['Facial', 'Facial', '面部护理', 120_000],
        ['Manikur', 'Manicure', '手部美甲', 75_000],
        ['Pedikur', 'Pedicure', '足部美甲', 85_000],
      ]),
    ],
  },
  {
    slug: 'barbershop',
    vertical: 'service',
    items: section('Layanan', [
      ['Potong Rambut', 'Haircut', '剪发', 40_000],
      ['Potong Rambut & Cuci', 'Haircut & Wash', '剪发洗发', 50_000],
      ['Potong Rambut Anak', "Children's Haircut", '儿童剪发', 35_000],
      ['Cukur Jenggot', 'Beard Trim', '修胡须', 25_000],
      ['Semir Hitam', 'Black Hair Dye', '染黑', 60_000],
    ]),
  },
  {
    slug: 'laundry_kiloan',
    vertical: 'service',
    items: [
      ...section('Kiloan', [
        ['Cuci Setrika 1 kg', 'Wash & Iron 1 kg', '洗熨 1公斤', 8_000],
        ['Cuci Lipat 1 kg', 'Wash & Fold 1 kg', '洗叠 1公斤', 6_000],
        ['Setrika 1 kg', 'Ironing 1 kg', '熨烫 1公斤', 5_000],
        ['Cuci Kilat 1 kg', 'Same-Day Wash 1 kg', '当日洗 1公斤', 15_000],
      ]),
      ...section('Satuan', [
        ['Selimut', 'Blanket', '毛毯', 20_000],
        ['Bed Cover', 'Bed Cover', '床罩', 35_000],
        ['Jas', 'Suit Jacket', '西装', 30_000],
        ['Boneka', 'Soft Toy', '毛绒玩具', 20_000],
        ['Sepatu', 'Shoes', '鞋子', 35_000],
      ]),
    ],
  },
  {
    slug: 'bengkel_motor',
    vertical: 'service',
    items: section('Servis', [
      ['Servis Ringan', 'Tune-Up', '小保养', 60_000],
      ['Servis Lengkap', 'Full Service', '全面保养', 120_000],
      ['Ganti Oli', 'Oil Change', '换机油', 15_000],
      ['Tambal Ban', 'Puncture Repair', '补胎', 15_000],
      ['Ganti Kampas Rem', 'Brake Pad Change', '换刹车片', 25_000],
      ['Cuci Motor', 'Motorcycle Wash', '洗摩托车', 15_000],
    ]),
  },
];
