import { type BusinessPack, section, sweet } from './packParts';

/** Drinks and what goes with them. */
export const cafePacks: readonly BusinessPack[] = [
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
    slug: 'kue_dessert',
    vertical: 'fnb',
    items: [
      ...section('Kue', [
        ['Brownies Panggang', 'Baked Brownies', '烤布朗尼', 65_000],
        ['Bolu Gulung', 'Swiss Roll', '瑞士卷', 60_000],
        ['Kue Ulang Tahun 20 cm', 'Birthday Cake 20 cm', '生日蛋糕 20厘米', 200_000],
        ['Cheesecake Slice', 'Slice of Cheesecake', '芝士蛋糕 一块', 32_000],
        ['Red Velvet Slice', 'Slice of Red Velvet', '红丝绒蛋糕 一块', 30_000],
        ['Kue Basah Campur Isi 10', 'Mixed Traditional Cakes, 10', '传统糕点 10个', 30_000],
      ]),
      ...section('Dessert', [
        ['Dessert Box', 'Dessert Box', '甜品盒', 35_000],
        ['Puding Cokelat', 'Chocolate Pudding', '巧克力布丁', 12_000],
        ['Salad Buah', 'Fruit Salad', '水果沙拉', 18_000],
        ['Mango Sago', 'Mango Sago', '芒果西米露', 20_000],
      ]),
      ...section('Minuman', [
        ['Es Teh', 'Iced Tea', '冰茶', 7_000],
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
  {
    slug: 'es_krim',
    vertical: 'fnb',
    items: [
      ...section('Es Krim', [
        ['Es Krim Cone', 'Ice Cream Cone', '甜筒', 8_000],
        ['Es Krim 1 Scoop', 'One Scoop', '单球冰淇淋', 15_000],
        ['Es Krim 2 Scoop', 'Two Scoops', '双球冰淇淋', 25_000],
        ['Sundae Cokelat', 'Chocolate Sundae', '巧克力圣代', 18_000],
        ['Banana Split', 'Banana Split', '香蕉船', 35_000],
      ]),
      ...section('Es', [
        ['Es Campur', 'Mixed Ice', '什锦冰', 15_000],
        ['Es Teler', 'Es Teler', '印尼水果冰', 18_000],
        ['Es Cendol', 'Iced Cendol', '煎蕊冰', 12_000],
        ['Es Buah', 'Fruit Ice', '水果冰', 15_000],
      ]),
      ...section('Tambahan', [
        ['Topping Oreo', 'Biscuit Topping', '加饼干碎', 4_000],
        ['Topping Keju', 'Cheese Topping', '加芝士', 4_000],
      ]),
    ],
  },
];
