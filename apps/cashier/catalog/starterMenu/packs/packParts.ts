import type { Vertical } from '@meradin/domain/outlet/vertical';
import type { MemberPlan } from '@meradin/wire/membership/memberPlan';

export type PackNames = readonly [id: string, en: string, zh: string];

export interface PackOptions {
  name: PackNames;
  options: readonly PackNames[];
}

/** What only some items need. */
export interface PackMore {
  /** Weighed: the price is for that much. */
  unit?: 'kg' | '100g';
  /** A wash by the kilogram, and the least weight that is charged. */
  perKg?: true;
  minGrams?: number;
  /** The price is where it begins: "from 60.000". */
  from?: true;
  /** How long it takes somebody. */
  minutes?: number;
  /** It comes with something else, or whenever it comes: nobody books half an hour for it. */
  isExtra?: true;
  /** What is asked once of whoever begins a course. Nobody works for it. */
  isRegistration?: true;
  /** Until a customer can fetch it. */
  readyHours?: number;
  /** Sessions paid ahead, by the names of what they are used for. */
  paket?: readonly (readonly [name: string, sessions: number])[];
  /** A membership, or the monthly fee of a course. */
  member?: MemberPlan;
  /** Sold over the counter of a service. */
  isGood?: true;
  noPpn?: true;
  /** Nobody can count it: a copy, a delivery, credit for a phone. */
  noStock?: true;
  hasPork?: true;
  hasAlcohol?: true;
}

export interface PackItem extends PackMore {
  name: PackNames;
  /** Whole rupiah, as usual in such a place. */
  price: number;
  /** Missing for what an owner has written. */
  category?: PackNames;
  options?: PackOptions;
}

/** What one kind of business usually sells. */
export interface BusinessPack {
  /** The type of business whose own it is. */
  slug: string;
  vertical: Vertical;
  /** In the order in which they stand on the menu. */
  items: readonly PackItem[];
}

export type PackRow = readonly [id: string, en: string, zh: string, price: number, more?: PackMore];

const SECTIONS = {
  Kopi: ['Coffee', '咖啡'],
  'Non-Kopi': ['Other drinks', '其他饮品'],
  Minuman: ['Drinks', '饮料'],
  'Es Teh': ['Iced tea', '冰茶'],
  Es: ['Ice desserts', '冰品'],
  'Es Krim': ['Ice cream', '冰淇淋'],
  Bir: ['Beer', '啤酒'],
  'Cocktail & Wine': ['Cocktails & wine', '鸡尾酒和葡萄酒'],
  Makanan: ['Food', '餐食'],
  Nasi: ['Rice', '米饭'],
  'Nasi & Mie': ['Rice & noodles', '米饭和面'],
  'Nasi Kotak': ['Rice boxes', '盒饭'],
  Prasmanan: ['Buffets', '自助餐'],
  Mi: ['Noodles', '面'],
  'Mi Instan': ['Instant noodles', '方便面'],
  'Ramen & Udon': ['Ramen & udon', '拉面和乌冬面'],
  Sushi: ['Sushi', '寿司'],
  Kuah: ['Soups', '汤类'],
  Lauk: ['Side dishes', '配菜'],
  Sayur: ['Vegetables', '蔬菜'],
  Ayam: ['Chicken', '鸡肉'],
  Daging: ['Meat', '肉类'],
  'Ikan & Seafood': ['Fish & seafood', '海鲜'],
  Penyetan: ['With sambal', '辣酱拼盘'],
  Bakso: ['Meatballs', '肉丸'],
  Sate: ['Satay & grill', '沙爹和烧烤'],
  Steak: ['Steaks', '牛排'],
  Seblak: ['Seblak', '辣汤饼'],
  Dimsum: ['Dim sum', '点心'],
  'Martabak Manis': ['Sweet pancakes', '甜煎饼'],
  'Martabak Telur': ['Egg murtabak', '煎蛋饼'],
  Burger: ['Burgers', '汉堡'],
  Kebab: ['Kebabs', '卷饼'],
  Gorengan: ['Fritters', '油炸小吃'],
  Jajanan: ['Street snacks', '街头小吃'],
  Camilan: ['Snacks', '小食'],
  Roti: ['Bread', '面包'],
  Kue: ['Cakes', '蛋糕'],
  Dessert: ['Desserts', '甜品'],
  Paket: ['Set meals', '套餐'],
  Tambahan: ['Extras', '加料'],

  Sembako: ['Staples', '粮油'],
  'Rumah Tangga': ['Household', '日用品'],
  Buah: ['Fruit', '水果'],
  Bumbu: ['Spices', '调料'],
  Frozen: ['Frozen food', '冷冻食品'],
  'Bahan Kue': ['Baking ingredients', '烘焙原料'],
  'Air & Gas': ['Water & gas', '水和煤气'],
  Atasan: ['Tops', '上装'],
  Bawahan: ['Bottoms', '下装'],
  Hijab: ['Headscarves', '头巾'],
  Pakaian: ['Clothes', '服装'],
  Sepatu: ['Shoes', '鞋子'],
  Tas: ['Bags', '包'],
  'Popok & Susu': ['Nappies & milk', '尿裤和奶粉'],
  'Pulsa & Data': ['Credit & data', '话费和流量'],
  Aksesoris: ['Accessories', '配件'],
  'Alat Tulis': ['Stationery', '文具'],
  Material: ['Materials', '建材'],
  Cat: ['Paint', '油漆'],
  Kerajinan: ['Crafts', '手工艺品'],
  Bunga: ['Flowers', '鲜花'],
  Tanaman: ['Plants', '植物'],
  Perlengkapan: ['Supplies', '用品'],

  Layanan: ['Services', '服务'],
  Rambut: ['Hair', '头发'],
  'Wajah & Kuku': ['Face & nails', '面部和美甲'],
  'Wajah & Tubuh': ['Face & body', '面部和身体'],
  Kuku: ['Nails', '美甲'],
  'Bulu Mata': ['Lashes', '睫毛'],
  Alis: ['Eyebrows', '眉毛'],
  Rias: ['Makeup', '化妆'],
  Henna: ['Henna', '海娜'],
  Tato: ['Tattoos', '纹身'],
  Tindik: ['Piercings', '穿孔'],
  Pijat: ['Massage', '按摩'],
  Perawatan: ['Care', '护理'],
  Terapi: ['Therapy', '治疗'],
  Pemeriksaan: ['Check-ups', '检查'],
  Tindakan: ['Treatments', '治疗项目'],
  Kiloan: ['By weight', '按公斤'],
  Satuan: ['By the piece', '按件'],
  Permak: ['Alterations', '修改'],
  'Jahit Baru': ['Made to measure', '定做'],
  Servis: ['Repairs', '维修'],
  Reparasi: ['Repairs', '修理'],
  Cuci: ['Cleaning', '清洗'],
  Laptop: ['Laptops', '笔记本电脑'],
  Motor: ['Motorcycles', '摩托车'],
  Mobil: ['Cars', '汽车'],
  'Ban & Kaki-Kaki': ['Tyres & suspension', '轮胎和底盘'],
  Member: ['Memberships', '会员'],
  Latihan: ['Training', '训练'],
  Kelas: ['Classes', '课程'],
  Kursus: ['Courses', '月费课程'],
  'Paket Sesi': ['Session packages', '次卡'],
  Barang: ['Products', '商品'],
  Kucing: ['Cats', '猫'],
  Anjing: ['Dogs', '狗'],
  Penitipan: ['Boarding', '寄养'],
  Foto: ['Photos', '摄影'],
  Lainnya: ['Other', '其他'],
} as const satisfies Record<string, readonly [en: string, zh: string]>;

export const section = (
  category: keyof typeof SECTIONS,
  rows: readonly PackRow[],
  options?: PackOptions,
): PackItem[] =>
  rows.map(([id, en, zh, price, more]) => ({
    name: [id, en, zh],
    price,
    category: [category, ...SECTIONS[category]],
    ...more,
    ...(options && { options }),
  }));

export const spicy: PackOptions = {
  name: ['Tingkat Pedas', 'Spice Level', '辣度'],
  options: [
    ['Tidak Pedas', 'Mild', '不辣'],
    ['Sedang', 'Medium', '中辣'],
    ['Pedas', 'Spicy', '辣'],
    ['Pedas Mantap', 'Extra Spicy', '特辣'],
  ],
};
export const sweet: PackOptions = {
  name: ['Gula', 'Sugar', '糖度'],
  options: [
    ['Normal', 'Normal', '正常'],
    ['Sedikit', 'Less', '少糖'],
    ['Tanpa gula', 'No sugar', '免糖'],
  ],
};
