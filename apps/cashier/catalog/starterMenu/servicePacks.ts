/*
 * Starter lists of services with their usual prices for four kinds of business, as plain data.
 * seedRequests in starterPick.ts turns the ticked items into what the server takes: the order here
 * becomes the order of the menu, minutes become a duration, and readyHours a turnaround, so that
 * 48 hours are sent as 2,880 minutes. As these lists are no kitchen's, firstPick ticks all their
 * sections at once, but session packages only where the outlet has the module paket_sesi.
 */
import { type BusinessPack, section } from './packParts';

/**
 * A package names what it holds by the Indonesian name, letter for letter, and seedRequests looks
 * for that name only within the same list. So whoever renames 'Potong Rambut' must rename it in
 * 'Paket 5x Potong' too, or the haircut no longer comes along when just the package is ticked.
 * Package prices are written out, not worked out: five haircuts at 40,000 make 200,000, the
 * package costs 180,000. With from the price is sent as a minimum, and with perKg it counts per
 * kilo, with minGrams as the least weight that is charged.
 */
export const servicePacks: readonly BusinessPack[] = [
  {
    slug: 'salon',
    vertical: 'service',
    items: [
      ...section('Rambut', [
        ['Potong Rambut Wanita', "Women's Haircut", '女士剪发', 60_000, { minutes: 45 }],
        ['Potong Rambut Anak', "Children's Haircut", '儿童剪发', 35_000, { minutes: 30 }],
        ['Cuci & Blow', 'Wash & Blow-Dry', '洗发吹干', 50_000, { minutes: 45 }],
        ['Creambath', 'Cream Bath', '头发护理', 85_000, { minutes: 60 }],
        ['Cat Rambut', 'Hair Colouring', '染发', 250_000, { from: true, minutes: 120 }],
        ['Smoothing', 'Hair Smoothing', '拉直', 350_000, { from: true, minutes: 180 }],
      ]),
      ...section('Wajah & Kuku', [
        ['Facial', 'Facial', '面部护理', 120_000, { minutes: 60 }],
        ['Manikur', 'Manicure', '手部美甲', 75_000, { minutes: 45 }],
        ['Pedikur', 'Pedicure', '足部美甲', 85_000, { minutes: 45 }],
      ]),
      ...section('Paket Sesi', [
        ['Paket 5x Creambath', '5 Cream Baths', '头发护理 5次', 375_000, { paket: [['Creambath', 5]] }],
      ]),
    ],
  },
  {
    slug: 'barbershop',
    vertical: 'service',
    items: [
      ...section('Layanan', [
        ['Potong Rambut', 'Haircut', '剪发', 40_000, { minutes: 30 }],
        ['Potong Rambut & Cuci', 'Haircut & Wash', '剪发洗发', 50_000, { minutes: 40 }],
        ['Potong Rambut Anak', "Children's Haircut", '儿童剪发', 35_000, { minutes: 30 }],
        ['Cukur Jenggot', 'Beard Trim', '修胡须', 25_000, { minutes: 15 }],
        ['Semir Hitam', 'Black Hair Dye', '染黑', 60_000, { minutes: 45 }],
      ]),
      ...section('Paket Sesi', [
        ['Paket 5x Potong', '5 Haircuts', '剪发 5次', 180_000, { paket: [['Potong Rambut', 5]] }],
      ]),
    ],
  },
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
];
