/*
 * Holds ready-made menus for places that sell food and drink, as plain data built once when the
 * module loads. Rows are written as short tuples of three names and a price, and section turns
 * them into items, stamping its category on each. A third argument, spicy or sweet, gives every
 * row of that call the same choice of options. The resulting arrays are spread one after another
 * into a pack, so the order of the calls and of their rows becomes the order on the menu.
 */
import { type BusinessPack, section, spicy, sweet } from './packParts';

/**
 * A category is split over two calls where only some of its items offer a choice. In coffee_shop
 * the first 'Kopi' call passes sweet, so Es Kopi Susu becomes an item with price 22000, category
 * 'Kopi' and the sugar options; the second call passes nothing, so Espresso at 18000 has no
 * options key. Keep such calls next to each other, or the category's items are no longer adjacent.
 * Prices belong to their pack: Es Teh Manis is 5000 in restoran_indonesia but 4000 in ayam_geprek.
 * The options object is shared by reference between items, so changing it through one item would
 * change it for all.
 */
export const foodPacks: readonly BusinessPack[] = [
  {
    slug: 'coffee_shop',
    vertical: 'fnb',
    items: [
      ...section('Kopi', [['Es Kopi Susu', 'Iced Milk Coffee', '冰奶咖啡', 22_000]], sweet),
      ...section('Kopi', [
        ['Espresso', 'Espresso', '浓缩咖啡', 18_000],
        ['Americano', 'Americano', '美式咖啡', 22_000],
        ['Cappuccino', 'Cappuccino', '卡布奇诺', 28_000],
        ['Kafe Latte', 'Café Latte', '拿铁', 28_000],
        ['Kopi Tubruk', 'Tubruk Coffee', '印尼黑咖啡', 12_000],
      ]),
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
    slug: 'warung_padang',
    vertical: 'fnb',
    items: [
      ...section('Nasi', [
        ['Nasi Rendang', 'Rice with Rendang', '仁当牛肉饭', 28_000],
        ['Nasi Ayam Pop', 'Rice with Ayam Pop', '巴东白切鸡饭', 25_000],
        ['Nasi Ayam Bakar', 'Rice with Grilled Chicken', '烤鸡饭', 25_000],
        ['Nasi Telur Dadar', 'Rice with Omelette', '煎蛋饭', 15_000],
        ['Nasi Putih', 'Steamed Rice', '白饭', 6_000],
      ]),
      ...section('Lauk', [
        ['Rendang', 'Beef Rendang', '仁当牛肉', 20_000],
        ['Ayam Gulai', 'Chicken Curry', '咖喱鸡', 18_000],
        ['Dendeng Balado', 'Spicy Dried Beef', '辣椒牛肉片', 22_000],
        ['Gulai Tunjang', 'Cow Trotter Curry', '咖喱牛蹄筋', 22_000],
        ['Ikan Bakar', 'Grilled Fish', '烤鱼', 22_000],
        ['Perkedel', 'Potato Patty', '土豆饼', 5_000],
        ['Sayur Nangka', 'Young Jackfruit Curry', '咖喱菠萝蜜', 6_000],
        ['Sambal Hijau', 'Green Chilli Sambal', '青辣椒酱', 3_000],
      ]),
      ...section('Minuman', [
        ['Es Teh Manis', 'Sweet Iced Tea', '甜冰茶', 5_000],
        ['Teh Talua', 'Egg Tea', '蛋茶', 12_000],
        ['Es Jeruk', 'Iced Orange', '冰橙汁', 8_000],
        ['Air Mineral', 'Mineral Water', '矿泉水', 5_000],
      ]),
    ],
  },
  {
    slug: 'warkop_warmindo',
    vertical: 'fnb',
    items: [
      ...section(
        'Mi Instan',
        [
          ['Indomie Rebus', 'Instant Noodle Soup', '汤面', 8_000],
          ['Indomie Goreng', 'Fried Instant Noodles', '干拌面', 8_000],
          ['Indomie Telur', 'Instant Noodles with Egg', '鸡蛋面', 12_000],
          ['Indomie Kornet Keju', 'Noodles, Corned Beef & Cheese', '咸牛肉芝士面', 16_000],
          ['Internet', 'Noodles, Egg & Corned Beef', '鸡蛋咸牛肉面', 17_000],
        ],
        spicy,
      ),
      ...section('Makanan', [
        ['Nasi Telur', 'Rice with Egg', '鸡蛋饭', 12_000],
        ['Roti Bakar', 'Toast', '烤面包', 12_000],
        ['Pisang Goreng', 'Fried Banana', '炸香蕉', 10_000],
        ['Gorengan', 'Fried Snacks', '炸小吃', 2_000],
      ]),
      ...section('Minuman', [
        ['Kopi Hitam', 'Black Coffee', '黑咖啡', 5_000],
        ['Kopi Susu', 'Milk Coffee', '奶咖啡', 7_000],
        ['Es Teh Manis', 'Sweet Iced Tea', '甜冰茶', 4_000],
        ['Susu Jahe', 'Ginger Milk', '姜汁牛奶', 8_000],
        ['Es Extra Joss Susu', 'Iced Energy Milk', '能量奶冰饮', 8_000],
      ]),
    ],
  },
  {
    slug: 'ayam_geprek',
    vertical: 'fnb',
    items: [
      ...section(
        'Ayam',
        [
          ['Ayam Geprek', 'Smashed Fried Chicken', '印尼碎炸鸡', 15_000],
          ['Paket Geprek Nasi', 'Smashed Chicken & Rice', '碎炸鸡配饭', 18_000],
          ['Geprek Keju', 'Smashed Chicken with Cheese', '芝士碎炸鸡', 20_000],
          ['Ayam Penyet', 'Pressed Fried Chicken', '压炸鸡', 18_000],
        ],
        spicy,
      ),
      ...section('Tambahan', [
        ['Nasi Putih', 'Steamed Rice', '白饭', 5_000],
        ['Tahu Goreng', 'Fried Tofu', '炸豆腐', 3_000],
        ['Tempe Goreng', 'Fried Tempeh', '炸天贝', 3_000],
        ['Terong Goreng', 'Fried Aubergine', '炸茄子', 4_000],
        ['Kulit Ayam Krispi', 'Crispy Chicken Skin', '脆鸡皮', 8_000],
      ]),
      ...section('Minuman', [
        ['Es Teh Manis', 'Sweet Iced Tea', '甜冰茶', 4_000],
        ['Es Jeruk', 'Iced Orange', '冰橙汁', 6_000],
        ['Air Mineral', 'Mineral Water', '矿泉水', 4_000],
      ]),
    ],
  },
  {
    slug: 'bakso_mie',
    vertical: 'fnb',
    items: [
      ...section('Bakso', [
        ['Bakso Biasa', 'Meatball Soup', '牛肉丸汤', 15_000],
        ['Bakso Urat', 'Tendon Meatball Soup', '牛筋丸汤', 20_000],
        ['Bakso Telur', 'Egg Meatball Soup', '鸡蛋牛肉丸汤', 20_000],
        ['Bakso Jumbo', 'Jumbo Meatball Soup', '大牛肉丸汤', 28_000],
      ]),
      ...section('Mi', [
        ['Mi Ayam', 'Chicken Noodles', '鸡肉面', 15_000],
        ['Mi Ayam Bakso', 'Chicken Noodles & Meatballs', '鸡肉牛丸面', 20_000],
        ['Mi Ayam Pangsit', 'Chicken Noodles & Wontons', '鸡肉馄饨面', 18_000],
        ['Mi Yamin', 'Sweet Soy Noodles', '甜酱油拌面', 16_000],
      ]),
      ...section('Tambahan', [
        ['Pangsit Goreng', 'Fried Wontons', '炸馄饨', 5_000],
        ['Kerupuk', 'Crackers', '虾饼', 2_000],
      ]),
      ...section('Minuman', [
        ['Es Teh Manis', 'Sweet Iced Tea', '甜冰茶', 5_000],
        ['Es Jeruk', 'Iced Orange', '冰橙汁', 7_000],
        ['Es Campur', 'Mixed Ice', '什锦冰', 12_000],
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
    slug: 'minuman_esteh',
    vertical: 'fnb',
    items: [
      ...section(
        'Es Teh',
        [
          ['Es Teh Original', 'Iced Tea', '冰茶', 5_000],
          ['Es Teh Jumbo', 'Jumbo Iced Tea', '大杯冰茶', 7_000],
          ['Es Teh Lemon', 'Iced Lemon Tea', '冰柠檬茶', 8_000],
          ['Es Teh Leci', 'Iced Lychee Tea', '冰荔枝茶', 10_000],
          ['Es Teh Susu', 'Iced Milk Tea', '冰奶茶', 10_000],
        ],
        sweet,
      ),
      ...section('Minuman', [
        ['Es Jeruk', 'Iced Orange', '冰橙汁', 8_000],
        ['Es Cokelat', 'Iced Chocolate', '冰巧克力', 12_000],
        ['Thai Tea', 'Thai Tea', '泰式奶茶', 12_000],
        ['Es Kopi Susu', 'Iced Milk Coffee', '冰奶咖啡', 12_000],
        ['Air Mineral', 'Mineral Water', '矿泉水', 4_000],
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
];
