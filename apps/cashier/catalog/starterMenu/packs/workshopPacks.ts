import { type BusinessPack, section } from './packParts';

/** Where people leave something and fetch it later, washed or mended. */
export const workshopPacks: readonly BusinessPack[] = [
  {
    slug: 'laundry_kiloan',
    vertical: 'service',
    items: [
      ...section('Kiloan', [
        ['Cuci Setrika', 'Wash & Iron', '洗熨', 8_000, { perKg: true, minGrams: 2_000, readyHours: 48 }],
        ['Cuci Lipat', 'Wash & Fold', '洗叠', 6_000, { perKg: true, minGrams: 2_000, readyHours: 48 }],
        ['Setrika Saja', 'Ironing Only', '仅熨烫', 5_000, { perKg: true, minGrams: 2_000, readyHours: 48 }],
        ['Cuci Kilat', 'Same-Day Wash', '当日洗', 15_000, { perKg: true, minGrams: 2_000, readyHours: 8 }],
      ]),
      ...section('Satuan', [
        ['Selimut', 'Blanket', '毛毯', 20_000, { readyHours: 72 }],
        ['Bed Cover', 'Bed Cover', '床罩', 35_000, { readyHours: 72 }],
        ['Jas', 'Suit Jacket', '西装', 30_000, { readyHours: 72 }],
        ['Boneka', 'Soft Toy', '毛绒玩具', 20_000, { readyHours: 72 }],
        ['Sepatu', 'Shoes', '鞋子', 35_000, { readyHours: 72 }],
      ]),
    ],
  },
  {
    slug: 'laundry_satuan',
    vertical: 'service',
    items: [
      ...section('Pakaian', [
        ['Kemeja', 'Shirt', '衬衫', 15_000, { readyHours: 48 }],
        ['Celana Panjang', 'Trousers', '长裤', 15_000, { readyHours: 48 }],
        ['Jas', 'Suit Jacket', '西装', 35_000, { readyHours: 72 }],
        ['Gaun Pesta', 'Evening Dress', '晚礼服', 60_000, { from: true, readyHours: 72 }],
        ['Kebaya', 'Kebaya', '印尼传统女装', 45_000, { readyHours: 72 }],
        ['Jaket Kulit', 'Leather Jacket', '皮夹克', 75_000, { readyHours: 96 }],
      ]),
      ...section('Rumah Tangga', [
        ['Bed Cover', 'Bed Cover', '床罩', 40_000, { readyHours: 72 }],
        ['Gorden per Meter', 'Curtain per Metre', '窗帘 每米', 15_000, { readyHours: 72 }],
        ['Karpet per Meter', 'Carpet per Metre', '地毯 每米', 20_000, { readyHours: 96 }],
        ['Boneka Besar', 'Large Soft Toy', '大毛绒玩具', 35_000, { readyHours: 72 }],
      ]),
    ],
  },
  {
    slug: 'penjahit',
    vertical: 'service',
    items: [
      ...section('Permak', [
        ['Potong Celana', 'Trouser Hemming', '改裤长', 20_000, { readyHours: 24 }],
        ['Kecilkan Pinggang', 'Waist Taken In', '收腰', 30_000, { readyHours: 48 }],
        ['Ganti Resleting', 'New Zip', '换拉链', 25_000, { readyHours: 24 }],
        ['Kecilkan Baju', 'Top Taken In', '改小上衣', 35_000, { readyHours: 48 }],
      ]),
      ...section('Jahit Baru', [
        ['Jahit Kemeja', 'Made Shirt', '定做衬衫', 150_000, { readyHours: 168 }],
        ['Jahit Celana', 'Made Trousers', '定做裤子', 150_000, { readyHours: 168 }],
        ['Jahit Kebaya', 'Made Kebaya', '定做传统女装', 400_000, { from: true, readyHours: 336 }],
        ['Jahit Gamis', 'Made Gamis', '定做长袍', 250_000, { readyHours: 168 }],
        ['Jahit Jas', 'Made Suit', '定做西装', 900_000, { from: true, readyHours: 336 }],
      ]),
    ],
  },
  {
    slug: 'servis_hp',
    vertical: 'service',
    items: [
      ...section('Servis', [
        ['Cek Kerusakan', 'Diagnosis', '检测故障', 50_000, { readyHours: 24 }],
        ['Ganti LCD', 'Screen Replacement', '换屏幕', 350_000, { from: true, readyHours: 24 }],
        ['Ganti Baterai', 'Battery Replacement', '换电池', 150_000, { from: true, readyHours: 2 }],
        [
          'Ganti Konektor Cas',
          'Charging Port Replacement',
          '换充电口',
          125_000,
          { from: true, readyHours: 24 },
        ],
        ['Ganti Speaker', 'Speaker Replacement', '换扬声器', 100_000, { from: true, readyHours: 24 }],
        ['HP Kena Air', 'Water Damage', '进水维修', 200_000, { from: true, readyHours: 72 }],
        ['Flash & Reset', 'Software Reset', '刷机重置', 100_000, { readyHours: 24 }],
        ['Pasang Antigores', 'Screen Protector', '贴膜', 35_000, { readyHours: 1 }],
      ]),
      ...section('Laptop', [
        ['Instal Ulang Laptop', 'Laptop Reinstall', '重装系统', 100_000, { readyHours: 24 }],
        ['Ganti SSD', 'SSD Upgrade', '换固态硬盘', 100_000, { from: true, readyHours: 24 }],
      ]),
    ],
  },
  {
    slug: 'bengkel_motor',
    vertical: 'service',
    items: section('Servis', [
      ['Servis Ringan', 'Tune-Up', '小保养', 60_000, { readyHours: 2 }],
      ['Servis Lengkap', 'Full Service', '全面保养', 120_000, { readyHours: 4 }],
      ['Ganti Oli', 'Oil Change', '换机油', 15_000, { readyHours: 1 }],
      ['Tambal Ban', 'Puncture Repair', '补胎', 15_000, { readyHours: 1 }],
      ['Ganti Kampas Rem', 'Brake Pad Change', '换刹车片', 25_000, { readyHours: 1 }],
      ['Cuci Motor', 'Motorcycle Wash', '洗摩托车', 15_000, { readyHours: 1 }],
    ]),
  },
  {
    slug: 'bengkel_mobil',
    vertical: 'service',
    items: [
      ...section('Servis', [
        ['Ganti Oli Mobil', 'Car Oil Change', '换机油', 75_000, { readyHours: 1 }],
        ['Tune Up', 'Tune-Up', '发动机调校', 250_000, { readyHours: 4 }],
        ['Servis Berkala', 'Regular Service', '定期保养', 350_000, { from: true, readyHours: 6 }],
        ['Servis Rem', 'Brake Service', '刹车保养', 200_000, { readyHours: 3 }],
        ['Servis AC Mobil', 'Air Conditioning Service', '空调保养', 300_000, { from: true, readyHours: 6 }],
        ['Ganti Aki', 'Battery Change', '换电瓶', 50_000, { readyHours: 1 }],
        ['Kuras Radiator', 'Radiator Flush', '清洗水箱', 150_000, { readyHours: 2 }],
      ]),
      ...section('Ban & Kaki-Kaki', [
        ['Spooring & Balancing', 'Alignment & Balancing', '四轮定位和动平衡', 250_000, { readyHours: 2 }],
        ['Tambal Ban Tubeless', 'Tubeless Puncture Repair', '补真空胎', 35_000, { readyHours: 1 }],
        ['Ganti Shockbreaker', 'Shock Absorber Change', '换减震器', 200_000, { from: true, readyHours: 6 }],
      ]),
    ],
  },
  {
    slug: 'cuci_kendaraan',
    vertical: 'service',
    items: [
      ...section('Motor', [
        ['Cuci Motor', 'Motorcycle Wash', '洗摩托车', 15_000, { minutes: 20 }],
        ['Cuci Motor Besar', 'Large Motorcycle Wash', '洗大摩托车', 25_000, { minutes: 30 }],
      ]),
      ...section('Mobil', [
        ['Cuci Mobil Kecil', 'Small Car Wash', '洗小型车', 45_000, { minutes: 40 }],
        ['Cuci Mobil Besar', 'Large Car Wash', '洗大型车', 55_000, { minutes: 50 }],
        ['Cuci & Vakum', 'Wash & Vacuum', '洗车吸尘', 70_000, { minutes: 60 }],
        ['Wax Body', 'Body Wax', '车身打蜡', 100_000, { minutes: 60 }],
        ['Cuci Mesin', 'Engine Wash', '清洗发动机', 100_000, { minutes: 60 }],
        ['Salon Interior', 'Interior Detailing', '内饰精洗', 400_000, { from: true, minutes: 240 }],
      ]),
    ],
  },
  {
    slug: 'reparasi_sepatu',
    vertical: 'service',
    items: [
      ...section('Reparasi', [
        ['Lem Sol', 'Sole Gluing', '粘鞋底', 35_000, { readyHours: 24 }],
        ['Jahit Sol', 'Sole Stitching', '缝鞋底', 50_000, { readyHours: 24 }],
        ['Ganti Sol', 'New Soles', '换鞋底', 120_000, { from: true, readyHours: 72 }],
        ['Ganti Hak', 'New Heels', '换鞋跟', 50_000, { readyHours: 24 }],
        ['Ganti Resleting Tas', 'New Bag Zip', '换包拉链', 50_000, { readyHours: 48 }],
      ]),
      ...section('Cuci', [
        ['Cuci Sepatu', 'Shoe Cleaning', '洗鞋', 40_000, { readyHours: 72 }],
        ['Cuci Sepatu Suede', 'Suede Shoe Cleaning', '洗麂皮鞋', 60_000, { readyHours: 72 }],
        ['Cuci Tas', 'Bag Cleaning', '洗包', 60_000, { from: true, readyHours: 96 }],
        ['Cat Ulang Sepatu', 'Shoe Recolouring', '鞋子补色', 120_000, { from: true, readyHours: 168 }],
      ]),
    ],
  },
];
