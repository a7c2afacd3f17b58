import { type BusinessPack, section } from './packParts';

/** Hair, face, nails and what is drawn on skin. */
export const beautyPacks: readonly BusinessPack[] = [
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
    slug: 'salon_muslimah',
    vertical: 'service',
    items: [
      ...section('Rambut', [
        ['Potong Rambut', 'Haircut', '剪发', 60_000, { minutes: 45 }],
        ['Cuci & Blow', 'Wash & Blow-Dry', '洗发吹干', 50_000, { minutes: 45 }],
        ['Creambath Ginseng', 'Ginseng Cream Bath', '人参头发护理', 90_000, { minutes: 60 }],
        ['Hair Spa', 'Hair Spa', '头发水疗', 120_000, { minutes: 75 }],
        ['Smoothing', 'Hair Smoothing', '拉直', 350_000, { from: true, minutes: 180 }],
      ]),
      ...section('Wajah & Tubuh', [
        ['Facial', 'Facial', '面部护理', 120_000, { minutes: 60 }],
        ['Totok Wajah', 'Face Acupressure', '面部穴位按摩', 75_000, { minutes: 30 }],
        ['Lulur & Pijat', 'Body Scrub & Massage', '身体磨砂按摩', 175_000, { minutes: 90 }],
        ['Ratus', 'Ratus Steam', '草药熏蒸', 60_000, { minutes: 30 }],
      ]),
      ...section('Paket Sesi', [
        [
          ...(['Paket 5x Creambath Ginseng', '5 Ginseng Cream Baths', '人参头发护理 5次', 400_000] as const),
          { paket: [['Creambath Ginseng', 5]] },
        ],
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
    slug: 'nail_art',
    vertical: 'service',
    items: section('Kuku', [
      ['Gel Polish Polos', 'Plain Gel Polish', '纯色甲油胶', 100_000, { minutes: 60 }],
      ['Nail Art Gambar', 'Painted Nail Art', '手绘美甲', 175_000, { from: true, minutes: 90 }],
      ['Nail Extension', 'Nail Extensions', '延长甲', 250_000, { from: true, minutes: 120 }],
      ['Press On Custom', 'Custom Press-Ons', '定制穿戴甲', 150_000, { from: true, readyHours: 72 }],
      ['Manikur', 'Manicure', '手部护理', 75_000, { minutes: 45 }],
      ['Pedikur', 'Pedicure', '足部护理', 85_000, { minutes: 45 }],
      ['Hapus Gel', 'Gel Removal', '卸甲', 40_000, { minutes: 30 }],
    ]),
  },
  {
    slug: 'eyelash_alis',
    vertical: 'service',
    items: [
      ...section('Bulu Mata', [
        ['Eyelash Natural', 'Natural Lash Extensions', '自然款睫毛', 150_000, { minutes: 90 }],
        ['Eyelash Volume', 'Volume Lash Extensions', '浓密款睫毛', 225_000, { minutes: 120 }],
        ['Retouch Eyelash', 'Lash Refill', '补睫毛', 90_000, { minutes: 60 }],
        ['Lash Lift', 'Lash Lift', '烫睫毛', 125_000, { minutes: 60 }],
        ['Lepas Eyelash', 'Lash Removal', '卸睫毛', 40_000, { minutes: 30 }],
      ]),
      ...section('Alis', [
        ['Sulam Alis', 'Eyebrow Embroidery', '纹眉', 750_000, { from: true, minutes: 150 }],
        ['Retouch Sulam Alis', 'Eyebrow Touch-Up', '补眉色', 250_000, { minutes: 90 }],
        ['Rapikan Alis', 'Eyebrow Shaping', '修眉', 30_000, { minutes: 15 }],
      ]),
    ],
  },
  {
    slug: 'mua',
    vertical: 'service',
    items: section('Rias', [
      ['Makeup Wisuda', 'Graduation Makeup', '毕业妆', 250_000, { minutes: 90 }],
      ['Makeup Pesta', 'Party Makeup', '宴会妆', 300_000, { minutes: 90 }],
      ['Makeup Lamaran', 'Engagement Makeup', '订婚妆', 750_000, { from: true, minutes: 120 }],
      ['Makeup Akad', 'Wedding Ceremony Makeup', '结婚仪式妆', 1_500_000, { from: true, minutes: 180 }],
      ['Makeup Akad & Resepsi', 'Full Wedding Makeup', '婚礼全程妆', 3_000_000, { from: true, minutes: 240 }],
      ['Makeup Pendamping', 'Bridesmaid Makeup', '伴娘妆', 250_000, { minutes: 60 }],
      ['Hijab Do', 'Hijab Styling', '头巾造型', 75_000, { minutes: 30 }],
      ['Hair Do', 'Hair Styling', '发型设计', 100_000, { minutes: 45 }],
    ]),
  },
  {
    slug: 'henna',
    vertical: 'service',
    items: section('Henna', [
      ['Henna Simpel 1 Tangan', 'Simple Henna, One Hand', '简单海娜 单手', 50_000, { minutes: 30 }],
      ['Henna 2 Tangan', 'Henna, Both Hands', '海娜 双手', 100_000, { minutes: 60 }],
      ['Henna Lamaran', 'Engagement Henna', '订婚海娜', 200_000, { from: true, minutes: 90 }],
      ['Henna Pengantin', 'Bridal Henna', '新娘海娜', 350_000, { from: true, minutes: 150 }],
      ['Henna Kaki', 'Foot Henna', '脚部海娜', 100_000, { minutes: 45 }],
      ['Nail Henna', 'Nail Henna', '指甲海娜', 35_000, { minutes: 20 }],
    ]),
  },
  {
    slug: 'tattoo_piercing',
    vertical: 'service',
    items: [
      ...section('Tato', [
        ['Tato Kecil', 'Small Tattoo', '小纹身', 300_000, { from: true, minutes: 60 }],
        ['Tato Sedang', 'Medium Tattoo', '中纹身', 800_000, { from: true, minutes: 180 }],
        ['Tato per Jam', 'Tattoo by the Hour', '纹身 每小时', 400_000, { minutes: 60 }],
        ['Retouch Tato', 'Tattoo Touch-Up', '补色', 200_000, { from: true, minutes: 60 }],
        ['Cover Up', 'Cover-Up', '遮盖纹身', 1_000_000, { from: true, minutes: 240 }],
      ]),
      ...section('Tindik', [
        ['Tindik Telinga', 'Ear Piercing', '打耳洞', 100_000, { minutes: 20 }],
        ['Tindik Hidung', 'Nose Piercing', '打鼻洞', 150_000, { minutes: 20 }],
        ['Ganti Anting', 'Jewellery Change', '更换饰品', 50_000, { minutes: 10 }],
      ]),
    ],
  },
  {
    slug: 'klinik_kecantikan',
    vertical: 'service',
    items: [
      ...section('Perawatan', [
        ['Konsultasi Dokter', "Doctor's Consultation", '医生咨询', 100_000, { minutes: 20 }],
        ['Facial Acne', 'Acne Facial', '祛痘面部护理', 200_000, { minutes: 75 }],
        ['Chemical Peeling', 'Chemical Peel', '化学焕肤', 300_000, { minutes: 45 }],
        ['Microdermabrasi', 'Microdermabrasion', '微晶磨皮', 350_000, { minutes: 60 }],
        ['Laser Rejuvenation', 'Laser Rejuvenation', '激光嫩肤', 600_000, { from: true, minutes: 45 }],
        ['Suntik Vitamin C', 'Vitamin C Injection', '维生素C注射', 150_000, { minutes: 15 }],
        ['Botox', 'Botox', '肉毒素', 750_000, { from: true, minutes: 30 }],
      ]),
      ...section('Paket Sesi', [
        ['Paket 5x Facial Acne', '5 Acne Facials', '祛痘护理 5次', 900_000, { paket: [['Facial Acne', 5]] }],
      ]),
    ],
  },
];
