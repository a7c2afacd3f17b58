import { type BusinessPack, section, spicy } from './packParts';

/** Rice, soup and noodles of every day. */
export const warungPacks: readonly BusinessPack[] = [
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
    slug: 'warung_makan',
    vertical: 'fnb',
    items: [
      ...section('Nasi', [
        ['Nasi Rames', 'Rice with Mixed Dishes', '什锦饭', 15_000],
        ['Nasi Ayam Goreng', 'Rice with Fried Chicken', '炸鸡饭', 18_000],
        ['Nasi Telur', 'Rice with Egg', '鸡蛋饭', 12_000],
        ['Nasi Ikan', 'Rice with Fish', '鱼饭', 17_000],
        ['Nasi Putih', 'Steamed Rice', '白饭', 4_000],
      ]),
      ...section('Lauk', [
        ['Ayam Goreng', 'Fried Chicken', '炸鸡', 10_000],
        ['Telur Balado', 'Egg in Chilli Sauce', '辣酱鸡蛋', 5_000],
        ['Orek Tempe', 'Sweet Fried Tempeh', '甜炒天贝', 4_000],
        ['Tumis Kangkung', 'Stir-Fried Water Spinach', '炒空心菜', 5_000],
        ['Sayur Asem', 'Tamarind Vegetable Soup', '酸菜汤', 5_000],
        ['Perkedel', 'Potato Patty', '土豆饼', 3_000],
        ['Gorengan', 'Fried Snacks', '炸小吃', 1_500],
      ]),
      ...section('Minuman', [
        ['Es Teh Manis', 'Sweet Iced Tea', '甜冰茶', 4_000],
        ['Es Jeruk', 'Iced Orange', '冰橙汁', 6_000],
        ['Kopi Hitam', 'Black Coffee', '黑咖啡', 4_000],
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
    slug: 'pecel_lele',
    vertical: 'fnb',
    items: [
      ...section('Penyetan', [
        ['Pecel Lele', 'Fried Catfish with Sambal', '炸鲶鱼配辣酱', 15_000],
        ['Pecel Ayam', 'Fried Chicken with Sambal', '炸鸡配辣酱', 17_000],
        ['Bebek Goreng', 'Fried Duck', '炸鸭', 28_000],
        ['Ayam Bakar', 'Grilled Chicken', '烤鸡', 20_000],
        ['Ati Ampela', 'Chicken Giblets', '鸡杂', 8_000],
      ]),
      ...section('Tambahan', [
        ['Nasi Putih', 'Steamed Rice', '白饭', 5_000],
        ['Nasi Uduk', 'Coconut Rice', '椰浆饭', 7_000],
        ['Tahu Tempe', 'Tofu & Tempeh', '豆腐天贝', 5_000],
        ['Lalapan', 'Raw Vegetables', '生菜拼盘', 3_000],
        ['Tumis Kangkung', 'Stir-Fried Water Spinach', '炒空心菜', 10_000],
      ]),
      ...section('Minuman', [
        ['Es Teh Manis', 'Sweet Iced Tea', '甜冰茶', 4_000],
        ['Es Jeruk', 'Iced Orange', '冰橙汁', 6_000],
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
    slug: 'soto_sop',
    vertical: 'fnb',
    items: [
      ...section('Kuah', [
        ['Soto Ayam', 'Chicken Soto', '鸡肉索托汤', 15_000],
        ['Soto Daging', 'Beef Soto', '牛肉索托汤', 22_000],
        ['Soto Campur Nasi', 'Soto with Rice', '索托汤饭', 17_000],
        ['Rawon', 'Black Beef Soup', '黑果牛肉汤', 28_000],
        ['Sop Iga', 'Beef Rib Soup', '牛排骨汤', 38_000],
        ['Sop Buntut', 'Oxtail Soup', '牛尾汤', 55_000],
      ]),
      ...section('Tambahan', [
        ['Nasi Putih', 'Steamed Rice', '白饭', 4_000],
        ['Sate Telur Puyuh', 'Quail Egg Skewer', '鹌鹑蛋串', 4_000],
        ['Perkedel', 'Potato Patty', '土豆饼', 3_000],
        ['Kerupuk', 'Crackers', '虾饼', 2_000],
      ]),
      ...section('Minuman', [
        ['Es Teh Manis', 'Sweet Iced Tea', '甜冰茶', 4_000],
        ['Es Jeruk', 'Iced Orange', '冰橙汁', 6_000],
      ]),
    ],
  },
];
