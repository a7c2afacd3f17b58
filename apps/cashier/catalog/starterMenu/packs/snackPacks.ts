import { type BusinessPack, section, spicy } from './packParts';

/** Carts, tents and counters that are known for one thing. */
export const snackPacks: readonly BusinessPack[] = [
  {
    slug: 'nasgor_tenda',
    vertical: 'fnb',
    items: [
      ...section(
        'Nasi & Mie',
        [
          ['Nasi Goreng', 'Fried Rice', '炒饭', 15_000],
          ['Nasi Goreng Telur', 'Fried Rice with Egg', '鸡蛋炒饭', 18_000],
          ['Nasi Goreng Ati Ampela', 'Fried Rice with Giblets', '鸡杂炒饭', 20_000],
          ['Nasi Goreng Kambing', 'Fried Rice with Goat', '羊肉炒饭', 28_000],
          ['Mie Goreng', 'Fried Noodles', '炒面', 16_000],
          ['Mie Tek-Tek Kuah', 'Tek-Tek Noodle Soup', '汤面', 16_000],
          ['Kwetiau Goreng', 'Fried Flat Noodles', '炒粿条', 18_000],
        ],
        spicy,
      ),
      ...section('Tambahan', [
        ['Telur Ceplok', 'Fried Egg', '煎蛋', 4_000],
        ['Kerupuk', 'Crackers', '虾饼', 2_000],
      ]),
      ...section('Minuman', [
        ['Es Teh Manis', 'Sweet Iced Tea', '甜冰茶', 4_000],
        ['Teh Hangat', 'Hot Tea', '热茶', 3_000],
        ['Es Jeruk', 'Iced Orange', '冰橙汁', 6_000],
      ]),
    ],
  },
  {
    slug: 'sate_bakaran',
    vertical: 'fnb',
    items: [
      ...section('Sate', [
        ['Sate Ayam 10 Tusuk', 'Chicken Satay, 10 Sticks', '鸡肉沙爹 10串', 25_000],
        ['Sate Kambing 10 Tusuk', 'Goat Satay, 10 Sticks', '羊肉沙爹 10串', 40_000],
        ['Sate Sapi 10 Tusuk', 'Beef Satay, 10 Sticks', '牛肉沙爹 10串', 38_000],
        ['Ayam Bakar', 'Grilled Chicken', '烤鸡', 22_000],
        ['Ikan Bakar', 'Grilled Fish', '烤鱼', 30_000],
      ]),
      ...section('Kuah', [
        ['Gulai Kambing', 'Goat Curry', '咖喱羊肉', 30_000],
        ['Sop Kambing', 'Goat Soup', '羊肉汤', 32_000],
      ]),
      ...section('Tambahan', [
        ['Lontong', 'Rice Cake', '印尼米糕', 5_000],
        ['Nasi Putih', 'Steamed Rice', '白饭', 5_000],
      ]),
      ...section('Minuman', [
        ['Es Teh Manis', 'Sweet Iced Tea', '甜冰茶', 5_000],
        ['Es Jeruk', 'Iced Orange', '冰橙汁', 7_000],
      ]),
    ],
  },
  {
    slug: 'rice_bowl',
    vertical: 'fnb',
    items: [
      ...section(
        'Nasi',
        [
          ['Rice Bowl Ayam Geprek', 'Smashed Chicken Rice Bowl', '碎炸鸡盖饭', 20_000],
          ['Rice Bowl Ayam Sambal Matah', 'Chicken & Raw Sambal Rice Bowl', '巴厘生辣酱鸡肉盖饭', 23_000],
          ['Rice Bowl Ayam Teriyaki', 'Chicken Teriyaki Rice Bowl', '照烧鸡盖饭', 23_000],
          ['Rice Bowl Sapi Lada Hitam', 'Black Pepper Beef Rice Bowl', '黑椒牛肉盖饭', 30_000],
          ['Rice Bowl Dori Salted Egg', 'Salted Egg Dory Rice Bowl', '咸蛋黄鱼柳盖饭', 27_000],
        ],
        spicy,
      ),
      ...section('Tambahan', [
        ['Telur Mata Sapi', 'Fried Egg', '煎蛋', 5_000],
        ['Nasi Putih', 'Steamed Rice', '白饭', 5_000],
      ]),
      ...section('Minuman', [
        ['Es Teh Manis', 'Sweet Iced Tea', '甜冰茶', 5_000],
        ['Air Mineral', 'Mineral Water', '矿泉水', 5_000],
      ]),
    ],
  },
  {
    slug: 'seblak',
    vertical: 'fnb',
    items: [
      ...section(
        'Seblak',
        [
          ['Seblak Original', 'Original Seblak', '原味辣汤饼', 12_000],
          ['Seblak Telur', 'Seblak with Egg', '鸡蛋辣汤饼', 14_000],
          ['Seblak Ceker', 'Seblak with Chicken Feet', '鸡爪辣汤饼', 16_000],
          ['Seblak Seafood', 'Seafood Seblak', '海鲜辣汤饼', 20_000],
          ['Seblak Komplit', 'Seblak with Everything', '全料辣汤饼', 22_000],
        ],
        spicy,
      ),
      ...section('Tambahan', [
        ['Tambah Bakso', 'Extra Meatballs', '加牛肉丸', 3_000],
        ['Tambah Sosis', 'Extra Sausage', '加香肠', 3_000],
        ['Tambah Ceker', 'Extra Chicken Feet', '加鸡爪', 4_000],
        ['Tambah Telur', 'Extra Egg', '加鸡蛋', 3_000],
      ]),
      ...section('Minuman', [
        ['Es Teh Manis', 'Sweet Iced Tea', '甜冰茶', 4_000],
        ['Es Jeruk', 'Iced Orange', '冰橙汁', 6_000],
      ]),
    ],
  },
  {
    slug: 'jajanan_gorengan',
    vertical: 'fnb',
    items: [
      ...section('Gorengan', [
        ['Bakwan', 'Vegetable Fritter', '炸蔬菜饼', 1_500],
        ['Tahu Isi', 'Stuffed Tofu', '酿豆腐', 2_000],
        ['Tempe Mendoan', 'Fried Tempeh', '炸天贝', 2_000],
        ['Pisang Goreng', 'Fried Banana', '炸香蕉', 2_000],
        ['Cireng Isi 5', 'Fried Tapioca, 5 Pieces', '炸木薯饼 5个', 10_000],
      ]),
      ...section('Jajanan', [
        ['Batagor', 'Fried Dumplings in Peanut Sauce', '花生酱炸鱼饺', 15_000],
        ['Siomay', 'Steamed Fish Dumplings', '印尼烧卖', 15_000],
        ['Cilok', 'Tapioca Balls', '木薯丸子', 5_000],
        ['Telur Gulung', 'Egg Roll on a Stick', '鸡蛋卷串', 2_000],
        ['Risoles Mayo', 'Mayonnaise Risoles', '蛋黄酱炸卷', 4_000],
      ]),
      ...section('Minuman', [
        ['Es Teh Manis', 'Sweet Iced Tea', '甜冰茶', 4_000],
        ['Air Mineral', 'Mineral Water', '矿泉水', 4_000],
      ]),
    ],
  },
  {
    slug: 'bubur_sarapan',
    vertical: 'fnb',
    items: [
      ...section('Makanan', [
        ['Bubur Ayam', 'Chicken Porridge', '鸡肉粥', 12_000],
        ['Bubur Ayam Komplit', 'Chicken Porridge with Everything', '全料鸡肉粥', 17_000],
        ['Nasi Uduk', 'Coconut Rice', '椰浆饭', 12_000],
        ['Nasi Kuning', 'Yellow Rice', '黄姜饭', 12_000],
        ['Lontong Sayur', 'Rice Cake in Vegetable Curry', '咖喱蔬菜米糕', 12_000],
        ['Ketupat Tahu', 'Rice Cake with Tofu', '豆腐米糕', 12_000],
      ]),
      ...section('Tambahan', [
        ['Sate Usus', 'Chicken Intestine Skewer', '鸡肠串', 3_000],
        ['Sate Telur Puyuh', 'Quail Egg Skewer', '鹌鹑蛋串', 4_000],
        ['Telur Balado', 'Egg in Chilli Sauce', '辣酱鸡蛋', 5_000],
        ['Gorengan', 'Fried Snacks', '炸小吃', 1_500],
      ]),
      ...section('Minuman', [
        ['Teh Hangat', 'Hot Tea', '热茶', 3_000],
        ['Kopi Hitam', 'Black Coffee', '黑咖啡', 4_000],
      ]),
    ],
  },
  {
    slug: 'dimsum',
    vertical: 'fnb',
    items: [
      ...section('Dimsum', [
        ['Dimsum Ayam Isi 4', 'Chicken Dim Sum, 4 Pieces', '鸡肉烧卖 4个', 16_000],
        ['Dimsum Udang Isi 4', 'Prawn Dim Sum, 4 Pieces', '虾仁烧卖 4个', 20_000],
        ['Dimsum Mentai Isi 4', 'Mentai Dim Sum, 4 Pieces', '明太子烧卖 4个', 22_000],
        ['Hakau Isi 3', 'Har Gow, 3 Pieces', '虾饺 3个', 20_000],
        ['Lumpia Kulit Tahu Isi 3', 'Tofu Skin Rolls, 3 Pieces', '腐皮卷 3个', 18_000],
        ['Ceker Ayam', 'Chicken Feet', '凤爪', 18_000],
        ['Bakpao Ayam', 'Chicken Bun', '鸡肉包', 12_000],
        ['Wonton Chili Oil', 'Wontons in Chilli Oil', '红油抄手', 20_000],
      ]),
      ...section('Minuman', [
        ['Es Teh Manis', 'Sweet Iced Tea', '甜冰茶', 5_000],
        ['Air Mineral', 'Mineral Water', '矿泉水', 5_000],
      ]),
    ],
  },
  {
    slug: 'martabak',
    vertical: 'fnb',
    items: [
      ...section('Martabak Manis', [
        ['Martabak Cokelat Kacang', 'Chocolate & Peanut Pancake', '巧克力花生煎饼', 35_000],
        ['Martabak Keju', 'Cheese Pancake', '芝士煎饼', 40_000],
        ['Martabak Keju Cokelat', 'Cheese & Chocolate Pancake', '芝士巧克力煎饼', 45_000],
        ['Martabak Ketan Hitam', 'Black Sticky Rice Pancake', '黑糯米煎饼', 42_000],
        ['Martabak Komplit', 'Pancake with Everything', '全料煎饼', 55_000],
      ]),
      ...section('Martabak Telur', [
        ['Martabak Telur Ayam Biasa', 'Chicken Egg Murtabak', '鸡肉煎蛋饼', 30_000],
        ['Martabak Telur Sapi Spesial', 'Special Beef Murtabak', '特色牛肉煎蛋饼', 45_000],
        ['Martabak Telur Bebek', 'Duck Egg Murtabak', '鸭蛋煎饼', 50_000],
      ]),
    ],
  },
  {
    slug: 'burger_kebab',
    vertical: 'fnb',
    items: [
      ...section('Burger', [
        ['Burger Ayam', 'Chicken Burger', '鸡肉汉堡', 18_000],
        ['Burger Sapi', 'Beef Burger', '牛肉汉堡', 22_000],
        ['Cheese Burger', 'Cheeseburger', '芝士汉堡', 25_000],
        ['Burger Telur', 'Egg Burger', '鸡蛋汉堡', 18_000],
      ]),
      ...section('Kebab', [
        ['Kebab Sapi', 'Beef Kebab', '牛肉卷饼', 22_000],
        ['Kebab Ayam', 'Chicken Kebab', '鸡肉卷饼', 20_000],
        ['Kebab Keju', 'Cheese Kebab', '芝士卷饼', 26_000],
      ]),
      ...section('Tambahan', [
        ['Kentang Goreng', 'French Fries', '薯条', 13_000],
        ['Sosis Bakar', 'Grilled Sausage', '烤香肠', 12_000],
      ]),
      ...section('Minuman', [
        ['Es Teh Manis', 'Sweet Iced Tea', '甜冰茶', 5_000],
        ['Air Mineral', 'Mineral Water', '矿泉水', 5_000],
      ]),
    ],
  },
  {
    slug: 'angkringan',
    vertical: 'fnb',
    items: [
      ...section('Makanan', [
        ['Nasi Kucing Teri', 'Small Rice with Anchovies', '小鱼干小饭包', 3_000],
        ['Nasi Kucing Oseng Tempe', 'Small Rice with Tempeh', '天贝小饭包', 3_000],
        ['Sate Usus', 'Chicken Intestine Skewer', '鸡肠串', 2_500],
        ['Sate Telur Puyuh', 'Quail Egg Skewer', '鹌鹑蛋串', 4_000],
        ['Sate Kulit', 'Chicken Skin Skewer', '鸡皮串', 3_000],
        ['Ceker Bacem', 'Sweet Braised Chicken Feet', '甜卤鸡爪', 3_000],
        ['Tempe Bacem', 'Sweet Braised Tempeh', '甜卤天贝', 2_000],
        ['Gorengan', 'Fried Snacks', '炸小吃', 1_500],
      ]),
      ...section('Minuman', [
        ['Wedang Jahe', 'Hot Ginger Drink', '热姜茶', 6_000],
        ['Susu Jahe', 'Ginger Milk', '姜汁牛奶', 8_000],
        ['Kopi Joss', 'Charcoal Coffee', '木炭咖啡', 7_000],
        ['Es Teh Manis', 'Sweet Iced Tea', '甜冰茶', 4_000],
      ]),
    ],
  },
  {
    slug: 'catering',
    vertical: 'fnb',
    items: [
      ...section('Nasi Kotak', [
        ['Nasi Kotak Hemat', 'Budget Rice Box', '经济盒饭', 20_000],
        ['Nasi Kotak Ayam Bakar', 'Grilled Chicken Rice Box', '烤鸡盒饭', 28_000],
        ['Nasi Kotak Rendang', 'Rendang Rice Box', '仁当牛肉盒饭', 35_000],
        ['Snack Box Isi 3', 'Snack Box, 3 Kinds', '点心盒 3种', 13_000],
      ]),
      ...section('Prasmanan', [
        ['Prasmanan per Orang', 'Buffet per Person', '自助餐 每人', 45_000],
        ['Prasmanan Lengkap per Orang', 'Full Buffet per Person', '豪华自助餐 每人', 65_000],
        ['Tumpeng 10 Orang', 'Tumpeng for 10', '姜黄饭塔 10人', 450_000],
        ['Rantangan per Hari', 'Daily Meal Delivery', '每日送餐', 30_000],
      ]),
    ],
  },
];
