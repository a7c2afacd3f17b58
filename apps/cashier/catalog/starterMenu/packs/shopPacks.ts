/*
 * Builds the starter menus of retail businesses when the module loads, each from a slug and an
 * object that maps a shelf heading to its rows. shop hands every shelf to section and joins the
 * results into one flat list, so the order of the keys and then of the rows is the order on the
 * menu. A bare row is priced per piece, while unit makes the price count for a weight: eggs at
 * 28_000 with 'kg' cost that much a kilogram, but loose crisps at 7_000 with '100g' come to 70_000
 * a kilogram. noStock marks what cannot be counted, such as phone credit, copies or bouquets made
 * up from other goods.
 */
import { type BusinessPack, type PackRow, section } from './packParts';

/**
 * Taken from the first parameter of section because the table of headings is not exported by
 * packParts. The type therefore follows that table by itself: a heading added there can be used as
 * a key below at once, and one that is renamed or removed there turns its uses here into compile
 * errors. A new shelf needs its English and Chinese names in that table first, since section looks
 * them up by this key.
 */
type Shelf = Parameters<typeof section>[0];
/**
 * Partial lets a shop list just the shelves it has; without it the Record would demand every
 * heading. Object.entries returns keys as plain strings, hence the cast, which holds because the
 * literals below are checked against Shelf. Entries come in the order written, as long as no
 * heading looks like a whole number, for such keys would move to the front. 'hijab_muslim' has
 * five rows under Hijab and five under Pakaian, so it gives ten items, Hijab first. An empty shelf
 * adds nothing, not even its heading. Leave out an unused shelf instead of setting it to
 * undefined, on which rows.map would throw.
 */
const shop = (slug: string, shelves: Partial<Record<Shelf, readonly PackRow[]>>): BusinessPack => ({
  slug,
  vertical: 'retail',
  items: Object.entries(shelves).flatMap(([shelf, rows]) => section(shelf as Shelf, rows)),
});

/** What stands on the shelves, without the names of makers. */
export const shopPacks: readonly BusinessPack[] = [
  shop('retail', {
    Minuman: [
      ['Air Mineral 600 ml', 'Mineral Water 600 ml', '矿泉水 600毫升', 4_000],
      ['Teh Botol', 'Bottled Tea', '瓶装茶', 5_000],
      ['Kopi Sachet', 'Instant Coffee', '速溶咖啡', 2_000],
      ['Susu UHT 250 ml', 'UHT Milk 250 ml', '纯牛奶 250毫升', 7_000],
    ],
    Sembako: [
      ['Beras 5 kg', 'Rice 5 kg', '大米 5公斤', 75_000],
      ['Minyak Goreng 1 L', 'Cooking Oil 1 L', '食用油 1升', 18_000],
      ['Gula Pasir 1 kg', 'Sugar 1 kg', '白糖 1公斤', 18_000],
      ['Telur', 'Eggs', '鸡蛋', 28_000, { unit: 'kg' }],
      ['Tepung Terigu 1 kg', 'Flour 1 kg', '面粉 1公斤', 13_000],
    ],
    Makanan: [
      ['Mi Instan', 'Instant Noodles', '方便面', 3_500],
      ['Roti Tawar', 'White Bread', '白吐司', 16_000],
      ['Biskuit', 'Biscuits', '饼干', 9_000],
      ['Keripik Kiloan', 'Loose Crisps', '散装薯片', 7_000, { unit: '100g' }],
    ],
    'Rumah Tangga': [
      ['Sabun Mandi', 'Soap', '香皂', 5_000],
      ['Sampo Sachet', 'Shampoo Sachet', '袋装洗发水', 1_000],
      ['Deterjen 800 g', 'Detergent 800 g', '洗衣粉 800克', 22_000],
      ['Pasta Gigi', 'Toothpaste', '牙膏', 12_000],
      ['Tisu', 'Tissues', '纸巾', 10_000],
    ],
  }),
  shop('pakaian', {
    Atasan: [
      ['Kaos Polos', 'Plain T-Shirt', '纯色T恤', 65_000],
      ['Kemeja Lengan Panjang', 'Long-Sleeved Shirt', '长袖衬衫', 145_000],
      ['Kemeja Batik', 'Batik Shirt', '蜡染衬衫', 175_000],
      ['Hoodie', 'Hoodie', '连帽衫', 165_000],
      ['Blus', 'Blouse', '女士上衣', 120_000],
    ],
    Bawahan: [
      ['Celana Jeans', 'Jeans', '牛仔裤', 185_000],
      ['Celana Pendek', 'Shorts', '短裤', 85_000],
      ['Rok Panjang', 'Long Skirt', '长裙', 115_000],
    ],
    Lainnya: [
      ['Daster', 'House Dress', '家居裙', 60_000],
      ['Kaos Kaki', 'Socks', '袜子', 15_000],
    ],
  }),
  shop('hijab_muslim', {
    Hijab: [
      ['Pashmina', 'Pashmina', '披肩头巾', 45_000],
      ['Hijab Segi Empat', 'Square Hijab', '方形头巾', 35_000],
      ['Hijab Instan', 'Instant Hijab', '即穿头巾', 50_000],
      ['Bergo', 'Bergo', '套头头巾', 55_000],
      ['Ciput', 'Under-Scarf', '头巾内帽', 15_000],
    ],
    Pakaian: [
      ['Gamis', 'Gamis', '女士长袍', 225_000],
      ['Tunik', 'Tunic', '长款上衣', 135_000],
      ['Baju Koko', 'Koko Shirt', '男士礼拜衫', 150_000],
      ['Mukena', 'Prayer Robe', '女士礼拜服', 185_000],
      ['Sarung', 'Sarong', '纱笼', 95_000],
    ],
  }),
  shop('sepatu_tas', {
    Sepatu: [
      ['Sepatu Sneakers', 'Trainers', '运动鞋', 225_000],
      ['Sepatu Sekolah', 'School Shoes', '校鞋', 150_000],
      ['Sandal Jepit', 'Flip-Flops', '人字拖', 20_000],
      ['Flat Shoes', 'Flat Shoes', '平底鞋', 110_000],
      ['Sepatu Pantofel', 'Dress Shoes', '皮鞋', 275_000],
    ],
    Tas: [
      ['Tas Ransel', 'Backpack', '双肩包', 185_000],
      ['Tas Selempang', 'Shoulder Bag', '斜挎包', 125_000],
      ['Tote Bag', 'Tote Bag', '托特包', 65_000],
      ['Dompet', 'Wallet', '钱包', 75_000],
    ],
  }),
  shop('perlengkapan_bayi', {
    'Popok & Susu': [
      ['Popok Bayi M 34', 'Baby Nappies M, 34', '婴儿纸尿裤 M 34片', 55_000],
      ['Tisu Basah Bayi', 'Baby Wipes', '婴儿湿巾', 15_000],
      ['Susu Formula 400 g', 'Formula Milk 400 g', '奶粉 400克', 75_000],
      ['Botol Susu', 'Feeding Bottle', '奶瓶', 35_000],
    ],
    Pakaian: [
      ['Jumper Bayi', 'Baby Romper', '婴儿连体衣', 40_000],
      ['Setelan Bayi', 'Baby Outfit', '婴儿套装', 55_000],
      ['Bedong Isi 3', 'Swaddles, 3', '包巾 3条', 45_000],
    ],
    Perlengkapan: [
      ['Minyak Telon 60 ml', 'Telon Oil 60 ml', '婴儿草药油 60毫升', 25_000],
      ['Gendongan', 'Baby Carrier', '婴儿背带', 120_000],
      ['Perlak', 'Changing Mat', '隔尿垫', 35_000],
    ],
  }),
  shop('konter_hp', {
    'Pulsa & Data': [
      ['Pulsa 10.000', 'Credit 10,000', '话费 10000', 12_000, { noStock: true }],
      ['Pulsa 25.000', 'Credit 25,000', '话费 25000', 27_000, { noStock: true }],
      ['Pulsa 50.000', 'Credit 50,000', '话费 50000', 52_000, { noStock: true }],
      ['Kartu Perdana', 'SIM Card', 'SIM卡', 15_000],
      ['Token Listrik 50.000', 'Electricity Token 50,000', '电费充值 50000', 53_000, { noStock: true }],
    ],
    Aksesoris: [
      ['Kabel Data', 'Charging Cable', '数据线', 25_000],
      ['Charger', 'Charger', '充电器', 55_000],
      ['Earphone', 'Earphones', '耳机', 35_000],
      ['Casing HP', 'Phone Case', '手机壳', 30_000],
      ['Antigores', 'Screen Protector', '手机膜', 25_000],
      ['Powerbank', 'Power Bank', '充电宝', 150_000],
    ],
  }),
  shop('kosmetik', {
    Perawatan: [
      ['Sabun Muka', 'Face Wash', '洗面奶', 35_000],
      ['Toner', 'Toner', '爽肤水', 45_000],
      ['Serum Wajah', 'Face Serum', '精华液', 75_000],
      ['Pelembap', 'Moisturiser', '保湿霜', 55_000],
      ['Sunscreen', 'Sunscreen', '防晒霜', 50_000],
      ['Masker Wajah', 'Face Mask', '面膜', 15_000],
    ],
    Rias: [
      ['Lip Tint', 'Lip Tint', '唇釉', 45_000],
      ['Bedak Padat', 'Compact Powder', '粉饼', 55_000],
      ['Cushion', 'Cushion', '气垫', 120_000],
      ['Maskara', 'Mascara', '睫毛膏', 60_000],
      ['Parfum 35 ml', 'Perfume 35 ml', '香水 35毫升', 85_000],
    ],
  }),
  shop('frozen_food', {
    Frozen: [
      ['Nugget Ayam 500 g', 'Chicken Nuggets 500 g', '鸡块 500克', 42_000],
      ['Sosis Ayam 500 g', 'Chicken Sausages 500 g', '鸡肉肠 500克', 38_000],
      ['Bakso Sapi 500 g', 'Beef Balls 500 g', '牛肉丸 500克', 55_000],
      ['Kentang Beku 1 kg', 'Frozen Chips 1 kg', '冷冻薯条 1公斤', 38_000],
      ['Dimsum Isi 20', 'Dim Sum, 20', '烧卖 20个', 45_000],
      ['Cireng Isi 10', 'Cireng, 10', '炸木薯饼 10个', 18_000],
      ['Ayam Ungkep 1 Ekor', 'Marinated Whole Chicken', '腌制整鸡', 65_000],
      ['Roti Maryam Isi 5', 'Flatbread, 5', '抓饼 5片', 20_000],
    ],
    Tambahan: [
      ['Saus Sambal', 'Chilli Sauce', '辣椒酱', 15_000],
      ['Mayones', 'Mayonnaise', '蛋黄酱', 14_000],
    ],
  }),
  shop('buah_sayur', {
    Buah: [
      ['Jeruk', 'Oranges', '橙子', 28_000, { unit: 'kg' }],
      ['Apel', 'Apples', '苹果', 40_000, { unit: 'kg' }],
      ['Pisang', 'Bananas', '香蕉', 18_000, { unit: 'kg' }],
      ['Mangga', 'Mangoes', '芒果', 25_000, { unit: 'kg' }],
      ['Semangka', 'Watermelon', '西瓜', 9_000, { unit: 'kg' }],
    ],
    Sayur: [
      ['Bayam Ikat', 'Spinach, Bunch', '菠菜 一把', 4_000],
      ['Kangkung Ikat', 'Water Spinach, Bunch', '空心菜 一把', 4_000],
      ['Wortel', 'Carrots', '胡萝卜', 16_000, { unit: 'kg' }],
      ['Kentang', 'Potatoes', '土豆', 18_000, { unit: 'kg' }],
      ['Tomat', 'Tomatoes', '番茄', 14_000, { unit: 'kg' }],
    ],
    Bumbu: [
      ['Bawang Merah', 'Shallots', '红葱头', 40_000, { unit: 'kg' }],
      ['Bawang Putih', 'Garlic', '大蒜', 40_000, { unit: 'kg' }],
      ['Cabai Rawit', "Bird's Eye Chillies", '小米辣', 6_000, { unit: '100g' }],
    ],
  }),
  shop('daging_ikan', {
    Daging: [
      ['Ayam Potong', 'Chicken', '鸡肉', 38_000, { unit: 'kg' }],
      ['Daging Sapi', 'Beef', '牛肉', 135_000, { unit: 'kg' }],
      ['Daging Giling', 'Minced Beef', '牛肉末', 125_000, { unit: 'kg' }],
      ['Iga Sapi', 'Beef Ribs', '牛排骨', 115_000, { unit: 'kg' }],
      ['Hati Ayam', 'Chicken Liver', '鸡肝', 30_000, { unit: 'kg' }],
    ],
    'Ikan & Seafood': [
      ['Ikan Lele', 'Catfish', '鲶鱼', 28_000, { unit: 'kg' }],
      ['Ikan Nila', 'Tilapia', '罗非鱼', 38_000, { unit: 'kg' }],
      ['Ikan Kembung', 'Mackerel', '鲭鱼', 45_000, { unit: 'kg' }],
      ['Udang', 'Prawns', '虾', 90_000, { unit: 'kg' }],
      ['Cumi', 'Squid', '鱿鱼', 75_000, { unit: 'kg' }],
    ],
  }),
  shop('atk_fotokopi', {
    Layanan: [
      ['Fotokopi A4', 'Photocopy A4', '复印 A4', 300, { noStock: true }],
      ['Print Hitam Putih', 'Black & White Print', '黑白打印', 500, { noStock: true }],
      ['Print Warna', 'Colour Print', '彩色打印', 1_500, { noStock: true }],
      ['Laminating', 'Laminating', '塑封', 5_000, { noStock: true }],
      ['Jilid', 'Binding', '装订', 7_000, { noStock: true }],
    ],
    'Alat Tulis': [
      ['Pulpen', 'Pen', '圆珠笔', 3_000],
      ['Pensil 2B', 'Pencil 2B', '2B铅笔', 4_000],
      ['Buku Tulis', 'Notebook', '练习本', 5_000],
      ['Kertas A4 1 Rim', 'A4 Paper, Ream', 'A4纸 一包', 52_000],
      ['Map Plastik', 'Plastic Folder', '塑料文件夹', 4_000],
      ['Materai', 'Duty Stamp', '印花税票', 12_000],
    ],
  }),
  shop('bahan_kue', {
    'Bahan Kue': [
      ['Tepung Protein Sedang 1 kg', 'All-Purpose Flour 1 kg', '中筋面粉 1公斤', 13_000],
      ['Tepung Protein Tinggi 1 kg', 'Bread Flour 1 kg', '高筋面粉 1公斤', 15_000],
      ['Gula Halus 500 g', 'Icing Sugar 500 g', '糖粉 500克', 13_000],
      ['Mentega 200 g', 'Butter 200 g', '黄油 200克', 28_000],
      ['Margarin 200 g', 'Margarine 200 g', '人造黄油 200克', 8_000],
      ['Cokelat Batang 250 g', 'Baking Chocolate 250 g', '烘焙巧克力 250克', 22_000],
      ['Keju Parut 250 g', 'Grated Cheese 250 g', '芝士碎 250克', 30_000],
      ['Ragi Instan 11 g', 'Instant Yeast 11 g', '酵母 11克', 6_000],
      ['Meses Kiloan', 'Chocolate Sprinkles', '巧克力米', 5_000, { unit: '100g' }],
    ],
    Perlengkapan: [
      ['Loyang', 'Baking Tin', '烤盘', 35_000],
      ['Cup Kertas Isi 50', 'Paper Cases, 50', '纸杯托 50个', 10_000],
      ['Dus Kue', 'Cake Box', '蛋糕盒', 4_000],
    ],
  }),
  shop('toko_bangunan', {
    Material: [
      ['Semen 50 kg', 'Cement 50 kg', '水泥 50公斤', 68_000],
      ['Bata Merah', 'Red Brick', '红砖', 900],
      ['Besi Beton 10 mm', 'Rebar 10 mm', '钢筋 10毫米', 75_000],
      ['Triplek 9 mm', 'Plywood 9 mm', '胶合板 9毫米', 135_000],
      ['Pipa PVC 3 Inci', 'PVC Pipe 3 in', 'PVC管 3寸', 85_000],
    ],
    Cat: [
      ['Cat Tembok 5 kg', 'Wall Paint 5 kg', '墙漆 5公斤', 145_000],
      ['Kuas 3 Inci', 'Brush 3 in', '刷子 3寸', 12_000],
      ['Thinner 1 L', 'Thinner 1 L', '稀释剂 1升', 28_000],
    ],
    Perlengkapan: [
      ['Paku', 'Nails', '钉子', 22_000, { unit: 'kg' }],
      ['Lampu LED 9 W', 'LED Bulb 9 W', 'LED灯泡 9瓦', 25_000],
      ['Keran Air', 'Tap', '水龙头', 35_000],
      ['Lem PVC', 'PVC Glue', 'PVC胶水', 10_000],
    ],
  }),
  shop('oleh_oleh', {
    Makanan: [
      ['Keripik Pisang', 'Banana Chips', '香蕉片', 20_000],
      ['Keripik Tempe', 'Tempeh Chips', '天贝脆片', 18_000],
      ['Dodol', 'Dodol', '椰糖软糕', 30_000],
      ['Bakpia Isi 20', 'Bakpia, 20', '绿豆饼 20个', 45_000],
      ['Kopi Bubuk 200 g', 'Ground Coffee 200 g', '咖啡粉 200克', 45_000],
    ],
    Kerajinan: [
      ['Gantungan Kunci', 'Key Ring', '钥匙扣', 10_000],
      ['Magnet Kulkas', 'Fridge Magnet', '冰箱贴', 15_000],
      ['Kaos Wisata', 'Souvenir T-Shirt', '纪念T恤', 65_000],
      ['Kain Batik', 'Batik Cloth', '蜡染布', 125_000],
      ['Tas Anyaman', 'Woven Bag', '编织包', 85_000],
    ],
  }),
  shop('pet_shop', {
    Makanan: [
      ['Makanan Kucing Kering', 'Dry Cat Food', '猫干粮', 30_000, { unit: 'kg' }],
      ['Makanan Kucing Basah', 'Wet Cat Food', '猫湿粮', 8_000],
      ['Makanan Anjing Kering', 'Dry Dog Food', '狗干粮', 35_000, { unit: 'kg' }],
      ['Snack Kucing', 'Cat Treats', '猫零食', 15_000],
      ['Pakan Ikan', 'Fish Food', '鱼食', 10_000],
    ],
    Perlengkapan: [
      ['Pasir Kucing 5 L', 'Cat Litter 5 L', '猫砂 5升', 35_000],
      ['Kalung', 'Collar', '项圈', 20_000],
      ['Kandang Kecil', 'Small Cage', '小笼子', 185_000],
      ['Sampo Hewan', 'Pet Shampoo', '宠物沐浴露', 35_000],
      ['Obat Kutu', 'Flea Treatment', '驱蚤药', 40_000],
    ],
  }),
  shop('makanan_kemasan', {
    Makanan: [
      ['Keripik Singkong 200 g', 'Cassava Chips 200 g', '木薯片 200克', 15_000],
      ['Basreng Pedas', 'Spicy Fried Fish Balls', '香辣鱼丸片', 15_000],
      ['Makaroni Pedas', 'Spicy Macaroni', '香辣通心粉', 10_000],
      ['Kacang Bawang 250 g', 'Garlic Peanuts 250 g', '蒜香花生 250克', 25_000],
      ['Kue Kering Toples', 'Biscuits in a Jar', '罐装曲奇', 65_000],
      ['Sambal Botol', 'Bottled Sambal', '瓶装辣酱', 28_000],
      ['Abon Sapi 100 g', 'Beef Floss 100 g', '牛肉松 100克', 35_000],
    ],
    Minuman: [
      ['Kopi Botol', 'Bottled Coffee', '瓶装咖啡', 18_000],
      ['Madu 250 ml', 'Honey 250 ml', '蜂蜜 250毫升', 55_000],
    ],
  }),
  shop('galon_gas', {
    'Air & Gas': [
      ['Isi Ulang Galon', 'Water Refill', '桶装水续装', 6_000, { noStock: true }],
      ['Air Galon Bermerek', 'Branded Water Gallon', '品牌桶装水', 22_000],
      ['Gas 3 kg', 'Gas 3 kg', '煤气 3公斤', 20_000],
      ['Gas 5,5 kg', 'Gas 5.5 kg', '煤气 5.5公斤', 95_000],
      ['Gas 12 kg', 'Gas 12 kg', '煤气 12公斤', 195_000],
    ],
    Perlengkapan: [
      ['Galon Baru', 'New Gallon', '新水桶', 40_000],
      ['Regulator Gas', 'Gas Regulator', '煤气阀', 85_000],
      ['Selang Gas', 'Gas Hose', '煤气管', 45_000],
      ['Ongkos Antar', 'Delivery Fee', '送货费', 3_000, { noStock: true }],
    ],
  }),
  shop('suku_cadang', {
    Motor: [
      ['Oli Motor 0,8 L', 'Motorcycle Oil 0.8 L', '摩托车机油 0.8升', 50_000],
      ['Ban Luar Motor', 'Motorcycle Tyre', '摩托车外胎', 195_000],
      ['Ban Dalam Motor', 'Motorcycle Inner Tube', '摩托车内胎', 40_000],
      ['Kampas Rem Motor', 'Motorcycle Brake Pads', '摩托车刹车片', 45_000],
      ['Busi', 'Spark Plug', '火花塞', 20_000],
      ['Aki Motor', 'Motorcycle Battery', '摩托车电瓶', 210_000],
      ['V-Belt', 'Drive Belt', '传动皮带', 130_000],
    ],
    Mobil: [
      ['Oli Mobil 4 L', 'Car Oil 4 L', '汽车机油 4升', 350_000],
      ['Filter Oli', 'Oil Filter', '机油滤芯', 45_000],
      ['Wiper', 'Wiper Blade', '雨刮片', 55_000],
    ],
  }),
  shop('toko_bunga', {
    Bunga: [
      ['Mawar per Tangkai', 'Rose, Single Stem', '玫瑰 单支', 15_000],
      ['Buket Mawar Kecil', 'Small Rose Bouquet', '玫瑰小花束', 150_000, { noStock: true }],
      ['Buket Campur', 'Mixed Bouquet', '混合花束', 250_000, { noStock: true }],
      ['Buket Uang', 'Money Bouquet', '钞票花束', 100_000, { noStock: true }],
      ['Bunga Papan', 'Flower Board', '花牌', 500_000, { noStock: true }],
    ],
    Tanaman: [
      ['Tanaman Hias Kecil', 'Small Houseplant', '小盆栽', 35_000],
      ['Kaktus Mini', 'Mini Cactus', '迷你仙人掌', 20_000],
      ['Pot 20 cm', 'Pot 20 cm', '花盆 20厘米', 25_000],
      ['Media Tanam 5 kg', 'Potting Soil 5 kg', '营养土 5公斤', 15_000],
    ],
  }),
];
