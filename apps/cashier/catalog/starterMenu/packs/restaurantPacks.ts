import { type BusinessPack, section, spicy } from './packParts';

/** Places where guests sit down, by their kitchens. */
export const restaurantPacks: readonly BusinessPack[] = [
  {
    slug: 'restoran_jepang',
    vertical: 'fnb',
    items: [
      ...section(
        'Ramen & Udon',
        [
          ['Ramen Ayam', 'Chicken Ramen', '鸡肉拉面', 45_000],
          ['Ramen Kari', 'Curry Ramen', '咖喱拉面', 48_000],
          ['Udon Sapi', 'Beef Udon', '牛肉乌冬面', 48_000],
        ],
        spicy,
      ),
      ...section('Nasi', [
        ['Chicken Katsu Don', 'Chicken Katsu Bowl', '炸鸡排饭', 38_000],
        ['Gyudon', 'Beef Bowl', '牛肉饭', 45_000],
        ['Chicken Teriyaki Don', 'Chicken Teriyaki Bowl', '照烧鸡饭', 38_000],
        ['Kari Jepang Katsu', 'Katsu Curry', '日式咖喱炸鸡排饭', 42_000],
      ]),
      ...section('Sushi', [
        ['Salmon Nigiri', 'Salmon Nigiri', '三文鱼握寿司', 32_000],
        ['Salmon Sashimi', 'Salmon Sashimi', '三文鱼刺身', 55_000],
        ['California Roll', 'California Roll', '加州卷', 38_000],
        ['Spicy Tuna Roll', 'Spicy Tuna Roll', '辣金枪鱼卷', 40_000],
      ]),
      ...section('Lauk', [
        ['Gyoza', 'Gyoza', '日式煎饺', 28_000],
        ['Chicken Karaage', 'Chicken Karaage', '日式炸鸡块', 30_000],
        ['Edamame', 'Edamame', '毛豆', 18_000],
        ['Miso Sup', 'Miso Soup', '味噌汤', 12_000],
      ]),
      ...section('Minuman', [
        ['Ocha Dingin', 'Iced Green Tea', '冰绿茶', 10_000],
        ['Ocha Panas', 'Hot Green Tea', '热绿茶', 10_000],
        ['Air Mineral', 'Mineral Water', '矿泉水', 7_000],
      ]),
    ],
  },
  {
    slug: 'restoran_cina',
    vertical: 'fnb',
    items: [
      ...section('Nasi & Mie', [
        ['Nasi Goreng Hongkong', 'Hong Kong Fried Rice', '港式炒饭', 35_000],
        ['Kwetiau Siram Sapi', 'Flat Noodles with Beef', '湿炒牛河', 42_000],
        ['Mie Goreng Seafood', 'Seafood Fried Noodles', '海鲜炒面', 38_000],
        ['Bihun Goreng', 'Fried Rice Vermicelli', '炒米粉', 32_000],
        ['Nasi Putih', 'Steamed Rice', '白饭', 6_000],
      ]),
      ...section('Lauk', [
        ['Ayam Kuluyuk', 'Sweet and Sour Chicken', '咕噜鸡', 48_000],
        ['Ayam Rebus', 'Poached Chicken', '白切鸡', 50_000],
        ['Sapi Lada Hitam', 'Black Pepper Beef', '黑椒牛肉', 65_000],
        ['Babi Kecap', 'Soy-Braised Pork', '酱油猪肉', 55_000, { hasPork: true }],
        ['Udang Mayones', 'Prawns with Mayonnaise', '沙拉虾', 65_000],
        ['Fuyunghai', 'Fu Yung Hai', '芙蓉蛋', 38_000],
      ]),
      ...section('Sayur', [
        ['Capcay', 'Mixed Vegetables', '杂菜', 38_000],
        ['Kailan Bawang Putih', 'Chinese Kale with Garlic', '蒜蓉芥兰', 30_000],
        ['Sapo Tahu Ayam', 'Claypot Tofu with Chicken', '砂锅豆腐鸡', 45_000],
      ]),
      ...section('Kuah', [['Sup Asparagus Kepiting', 'Crab & Asparagus Soup', '蟹肉芦笋汤', 40_000]]),
      ...section('Minuman', [
        ['Teh Tawar', 'Plain Tea', '清茶', 5_000],
        ['Liang Teh', 'Chinese Herbal Tea', '凉茶', 12_000],
        ['Air Mineral', 'Mineral Water', '矿泉水', 6_000],
      ]),
    ],
  },
  {
    slug: 'masakan_korea',
    vertical: 'fnb',
    items: [
      ...section(
        'Makanan',
        [
          ['Tteokbokki', 'Tteokbokki', '辣炒年糕', 32_000],
          ['Ramyeon', 'Ramyeon', '韩式拉面', 30_000],
          ['Korean Fried Chicken', 'Korean Fried Chicken', '韩式炸鸡', 45_000],
        ],
        spicy,
      ),
      ...section('Makanan', [
        ['Bibimbap', 'Bibimbap', '石锅拌饭', 42_000],
        ['Bulgogi', 'Bulgogi', '韩式烤牛肉', 55_000],
        ['Kimbap', 'Kimbap', '紫菜包饭', 28_000],
        ['Corndog Mozarella', 'Mozzarella Corn Dog', '芝士热狗棒', 20_000],
        ['Odeng', 'Fish Cake Skewer', '鱼饼串', 12_000],
      ]),
      ...section('Tambahan', [
        ['Kimchi', 'Kimchi', '泡菜', 10_000],
        ['Nasi Putih', 'Steamed Rice', '白饭', 6_000],
      ]),
      ...section('Minuman', [
        ['Banana Milk', 'Banana Milk', '香蕉牛奶', 18_000],
        ['Es Teh', 'Iced Tea', '冰茶', 7_000],
        ['Air Mineral', 'Mineral Water', '矿泉水', 6_000],
      ]),
    ],
  },
  {
    slug: 'western_steak',
    vertical: 'fnb',
    items: [
      ...section('Steak', [
        ['Sirloin Steak', 'Sirloin Steak', '西冷牛排', 95_000],
        ['Tenderloin Steak', 'Tenderloin Steak', '菲力牛排', 115_000],
        ['Chicken Steak', 'Chicken Steak', '鸡排', 38_000],
        ['Chicken Cordon Bleu', 'Chicken Cordon Bleu', '蓝带鸡排', 48_000],
        ['Fish & Chips', 'Fish & Chips', '炸鱼薯条', 42_000],
      ]),
      ...section('Makanan', [
        ['Spaghetti Bolognese', 'Spaghetti Bolognese', '肉酱意面', 38_000],
        ['Spaghetti Carbonara', 'Spaghetti Carbonara', '奶油培根意面', 40_000],
        ['Beef Burger', 'Beef Burger', '牛肉汉堡', 42_000],
        ['Kentang Goreng', 'French Fries', '薯条', 20_000],
        ['Sup Krim Jagung', 'Creamy Corn Soup', '奶油玉米汤', 22_000],
      ]),
      ...section('Minuman', [
        ['Lemon Tea', 'Lemon Tea', '柠檬茶', 15_000],
        ['Es Cokelat', 'Iced Chocolate', '冰巧克力', 20_000],
        ['Air Mineral', 'Mineral Water', '矿泉水', 7_000],
      ]),
    ],
  },
  {
    slug: 'seafood_resto',
    vertical: 'fnb',
    items: [
      ...section('Ikan & Seafood', [
        ['Gurame Bakar', 'Grilled Gourami', '烤古拉米鱼', 85_000],
        ['Gurame Asam Manis', 'Sweet and Sour Gourami', '糖醋古拉米鱼', 90_000],
        ['Kerapu Bakar', 'Grilled Grouper', '烤石斑鱼', 120_000],
        ['Cumi Goreng Tepung', 'Crispy Fried Squid', '脆炸鱿鱼', 55_000],
        ['Udang Saus Padang', 'Prawns in Padang Sauce', '巴东酱虾', 75_000],
        ['Kepiting Saus Padang', 'Crab in Padang Sauce', '巴东酱蟹', 150_000],
        ['Kerang Hijau Rebus', 'Steamed Green Mussels', '水煮青口', 35_000],
      ]),
      ...section('Sayur', [
        ['Cah Kangkung', 'Stir-Fried Water Spinach', '炒空心菜', 22_000],
        ['Karedok', 'Raw Vegetables in Peanut Sauce', '花生酱拌生菜', 20_000],
      ]),
      ...section('Tambahan', [
        ['Nasi Putih', 'Steamed Rice', '白饭', 6_000],
        ['Sambal Dabu-Dabu', 'Dabu-Dabu Sambal', '鲜番茄辣酱', 8_000],
      ]),
      ...section('Minuman', [
        ['Es Kelapa Muda', 'Iced Young Coconut', '冰椰青', 20_000],
        ['Es Teh Manis', 'Sweet Iced Tea', '甜冰茶', 7_000],
        ['Es Jeruk', 'Iced Orange', '冰橙汁', 12_000],
      ]),
    ],
  },
  {
    slug: 'bbq_shabu',
    vertical: 'fnb',
    items: [
      ...section('Paket', [
        ['Paket AYCE Reguler', 'All You Can Eat Regular', '自助套餐 普通', 129_000],
        ['Paket AYCE Premium', 'All You Can Eat Premium', '自助套餐 豪华', 189_000],
        ['Paket AYCE Anak', 'All You Can Eat Child', '自助套餐 儿童', 75_000],
      ]),
      ...section('Daging', [
        ['Daging Sapi Slice', 'Sliced Beef', '肥牛片', 45_000],
        ['Wagyu Slice', 'Sliced Wagyu', '和牛片', 95_000],
        ['Ayam Bumbu', 'Marinated Chicken', '腌制鸡肉', 28_000],
        ['Bakso Ikan', 'Fish Balls', '鱼丸', 18_000],
      ]),
      ...section('Tambahan', [
        ['Kuah Tom Yum', 'Tom Yum Broth', '冬阴功汤底', 20_000],
        ['Kuah Kaldu Ayam', 'Chicken Broth', '鸡汤底', 15_000],
        ['Sayur Campur', 'Mixed Vegetables', '蔬菜拼盘', 18_000],
        ['Nasi Putih', 'Steamed Rice', '白饭', 6_000],
      ]),
      ...section('Minuman', [
        ['Es Teh Refill', 'Iced Tea Refill', '冰茶续杯', 12_000],
        ['Air Mineral', 'Mineral Water', '矿泉水', 7_000],
      ]),
    ],
  },
  {
    slug: 'bar',
    vertical: 'fnb',
    items: [
      ...section('Bir', [
        ['Bir Botol Kecil', 'Small Bottled Beer', '小瓶啤酒', 45_000, { hasAlcohol: true }],
        ['Bir Botol Besar', 'Large Bottled Beer', '大瓶啤酒', 75_000, { hasAlcohol: true }],
        ['Bir Draft', 'Draught Beer', '生啤', 60_000, { hasAlcohol: true }],
        ['Bir Hitam', 'Stout', '黑啤', 65_000, { hasAlcohol: true }],
      ]),
      ...section('Cocktail & Wine', [
        ['Mojito', 'Mojito', '莫吉托', 95_000, { hasAlcohol: true }],
        ['Margarita', 'Margarita', '玛格丽特', 110_000, { hasAlcohol: true }],
        ['Gin Tonic', 'Gin & Tonic', '金汤力', 100_000, { hasAlcohol: true }],
        ['Whiskey Cola', 'Whiskey & Cola', '威士忌可乐', 100_000, { hasAlcohol: true }],
        ['Wine Merah Gelas', 'Red Wine by the Glass', '红酒 杯', 110_000, { hasAlcohol: true }],
      ]),
      ...section('Minuman', [
        ['Virgin Mojito', 'Virgin Mojito', '无酒精莫吉托', 45_000],
        ['Lemonade', 'Lemonade', '柠檬水', 35_000],
        ['Soft Drink', 'Soft Drink', '汽水', 20_000],
        ['Air Mineral', 'Mineral Water', '矿泉水', 15_000],
      ]),
      ...section('Camilan', [
        ['Kentang Goreng', 'French Fries', '薯条', 35_000],
        ['Chicken Wings', 'Chicken Wings', '鸡翅', 50_000],
        ['Onion Rings', 'Onion Rings', '洋葱圈', 35_000],
        ['Kacang Goreng', 'Fried Peanuts', '炸花生', 20_000],
      ]),
    ],
  },
];
