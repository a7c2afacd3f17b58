/*
 * Builds, once when the module loads, the starter menus of six service businesses. Rows go through
 * section, which turns each tuple into an item with its three names, price and translated
 * category, then spreads the fifth element over it; months, dayPass and course are such fifth
 * elements, so their plan lands on the item as member. months(1, 8) adds visits_per_cycle: 8,
 * while months(3) leaves that key out altogether. A paket entry points at another row of the same
 * pack by its Indonesian name, as 'Kelas Yoga' does. That link is a plain string, so the compiler
 * will not notice when only one side is renamed.
 */
import { type BusinessPack, type PackMore, section } from './packParts';

/** A time in which somebody may come, to the classes too. One plan goes on where another ends. */
const months = (duration_value: number, visits_per_cycle?: number): PackMore => ({
  member: {
    duration_unit: 'months',
    duration_value,
    renew_grace_days: 7,
    class_access: 'all',
    freeze_allowed: true,
    freeze_min_days: 3,
    freeze_max_days: 30,
    ...(visits_per_cycle && { visits_per_cycle }),
  },
});
/**
 * A constant and not a function like months, since only one length is sold. It differs from the
 * longer plans in more than time: class_access is 'none' instead of 'all', and no grace days or
 * freeze fields are set, so a reader of the plan must cope with their absence. In the gym pack the
 * row 'Harian' becomes an item with price 35_000, category ['Member', 'Memberships', '会员'] and
 * this member object. section spreads only the outer level, so the item holds the same inner
 * object as this constant; treat it as read-only, and likewise course, which five rows share.
 */
const dayPass: PackMore = {
  member: { duration_unit: 'days', duration_value: 1, day_pass: true, class_access: 'none' },
};
/** Paid until the tenth of each month. Who misses a lesson has two weeks to make up for it. */
const course: PackMore = {
  member: {
    billing: 'monthly_due',
    duration_unit: 'months',
    duration_value: 1,
    due_day: 10,
    makeup_days: 14,
  },
};

/** Gyms, studios and schools, which live on memberships, packages and courses; and who looks after animals or pictures. */
export const memberPacks: readonly BusinessPack[] = [
  {
    slug: 'gym_fitness',
    vertical: 'service',
    items: [
      ...section('Member', [
        ['Harian', 'Day Pass', '日票', 35_000, dayPass],
        ['Member 1 Bulan', '1-Month Membership', '会员 1个月', 250_000, months(1)],
        ['Member 3 Bulan', '3-Month Membership', '会员 3个月', 650_000, months(3)],
        ['Member 6 Bulan', '6-Month Membership', '会员 6个月', 1_200_000, months(6)],
        ['Member 1 Tahun', '1-Year Membership', '会员 1年', 2_100_000, months(12)],
      ]),
      ...section('Latihan', [
        ['Personal Trainer', 'Personal Training', '私教', 150_000, { minutes: 60 }],
        ['Kelas Senam', 'Aerobics Class', '健身操课', 35_000, { minutes: 60 }],
      ]),
      ...section('Paket Sesi', [
        [
          ...(['Paket 10x Personal Trainer', '10 Personal Trainings', '私教 10次', 1_300_000] as const),
          { paket: [['Personal Trainer', 10]] },
        ],
      ]),
      ...section('Barang', [
        ['Air Mineral', 'Mineral Water', '矿泉水', 5_000, { isGood: true }],
        ['Handuk Kecil', 'Small Towel', '小毛巾', 25_000, { isGood: true }],
        ['Protein Sachet', 'Protein Sachet', '蛋白粉 小包', 20_000, { isGood: true }],
      ]),
    ],
  },
  {
    slug: 'studio_yoga_pilates',
    vertical: 'service',
    items: [
      ...section('Kelas', [
        ['Kelas Yoga', 'Yoga Class', '瑜伽课', 90_000, { minutes: 60 }],
        ['Kelas Pilates Mat', 'Mat Pilates Class', '垫上普拉提', 110_000, { minutes: 60 }],
        ['Kelas Reformer', 'Reformer Class', '器械普拉提', 225_000, { minutes: 50 }],
        ['Yoga Privat', 'Private Yoga', '私教瑜伽', 350_000, { minutes: 60 }],
      ]),
      ...section('Paket Sesi', [
        ['Paket 5x Yoga', '5 Yoga Classes', '瑜伽课 5次', 400_000, { paket: [['Kelas Yoga', 5]] }],
        ['Paket 10x Yoga', '10 Yoga Classes', '瑜伽课 10次', 750_000, { paket: [['Kelas Yoga', 10]] }],
        [
          'Paket 5x Reformer',
          '5 Reformer Classes',
          '器械普拉提 5次',
          1_000_000,
          { paket: [['Kelas Reformer', 5]] },
        ],
      ]),
      ...section('Member', [
        ['Member 8x Sebulan', '8 Classes a Month', '每月8次', 600_000, months(1, 8)],
        ['Member Bebas 1 Bulan', 'Unlimited, 1 Month', '不限次 1个月', 950_000, months(1)],
        ['Member Bebas 3 Bulan', 'Unlimited, 3 Months', '不限次 3个月', 2_500_000, months(3)],
      ]),
      ...section('Barang', [
        ['Air Mineral', 'Mineral Water', '矿泉水', 7_000, { isGood: true }],
        ['Kaus Kaki Grip', 'Grip Socks', '防滑袜', 65_000, { isGood: true }],
      ]),
    ],
  },
  {
    slug: 'kursus_les',
    vertical: 'service',
    items: [
      ...section('Kursus', [
        ['Bimbel SD', 'Primary School Tutoring', '小学补习', 300_000, course],
        ['Bimbel SMP', 'Middle School Tutoring', '初中补习', 350_000, course],
        ['Bimbel SMA', 'High School Tutoring', '高中补习', 450_000, course],
        ['Bahasa Inggris', 'English', '英语', 350_000, course],
        ['Calistung', 'Reading, Writing & Arithmetic', '读写算启蒙', 250_000, course],
      ]),
      ...section('Lainnya', [
        ['Les Privat per Sesi', 'Private Lesson', '一对一 每次', 125_000, { minutes: 90 }],
        ['Biaya Pendaftaran', 'Registration Fee', '报名费', 100_000, { isExtra: true, isRegistration: true }],
        ['Modul Belajar', 'Course Book', '教材', 75_000, { isGood: true }],
      ]),
    ],
  },
  {
    slug: 'pet_grooming',
    vertical: 'service',
    items: [
      ...section('Kucing', [
        ['Mandi Kucing', 'Cat Bath', '猫洗澡', 60_000, { minutes: 60 }],
        ['Mandi Jamur Kucing', 'Antifungal Cat Bath', '猫药浴', 80_000, { minutes: 60 }],
        ['Cukur Kucing', 'Cat Shave', '猫剃毛', 100_000, { minutes: 90 }],
      ]),
      ...section('Anjing', [
        ['Mandi Anjing Kecil', 'Small Dog Bath', '小型犬洗澡', 80_000, { minutes: 60 }],
        ['Mandi Anjing Besar', 'Large Dog Bath', '大型犬洗澡', 150_000, { minutes: 90 }],
        ['Grooming Anjing Lengkap', 'Full Dog Grooming', '狗全套美容', 200_000, { from: true, minutes: 120 }],
      ]),
      ...section('Tambahan', [
        ['Potong Kuku', 'Nail Trim', '剪指甲', 25_000, { minutes: 15 }],
        ['Bersihkan Telinga', 'Ear Cleaning', '清洁耳朵', 25_000, { minutes: 15 }],
        ['Antar Jemput', 'Pick-Up & Delivery', '接送', 25_000, { from: true, isExtra: true }],
      ]),
    ],
  },
  {
    slug: 'penitipan_hewan',
    vertical: 'service',
    items: [
      ...section('Penitipan', [
        ['Titip Kucing per Hari', 'Cat Boarding per Day', '猫寄养 每天', 50_000, { readyHours: 24 }],
        [
          'Titip Anjing Kecil per Hari',
          'Small Dog Boarding per Day',
          '小型犬寄养 每天',
          75_000,
          { readyHours: 24 },
        ],
        [
          'Titip Anjing Besar per Hari',
          'Large Dog Boarding per Day',
          '大型犬寄养 每天',
          110_000,
          { readyHours: 24 },
        ],
        ['Titip Kelinci per Hari', 'Rabbit Boarding per Day', '兔子寄养 每天', 30_000, { readyHours: 24 }],
        ['Daycare Setengah Hari', 'Half-Day Care', '半日托管', 40_000, { readyHours: 6 }],
      ]),
      ...section('Tambahan', [
        ['Mandi Saat Dititip', 'Bath While Boarding', '寄养洗澡', 60_000, { minutes: 60 }],
        ['Makan Basah', 'Wet Food', '湿粮', 15_000, { isGood: true }],
        ['Antar Jemput', 'Pick-Up & Delivery', '接送', 25_000, { from: true, isExtra: true }],
      ]),
    ],
  },
  {
    slug: 'studio_foto',
    vertical: 'service',
    items: [
      ...section('Foto', [
        ['Self Photo 15 Menit', 'Self-Photo, 15 Min', '自拍馆 15分钟', 75_000, { minutes: 15 }],
        ['Pas Foto', 'ID Photo', '证件照', 35_000, { minutes: 10 }],
        ['Foto Keluarga', 'Family Photos', '全家福', 350_000, { from: true, minutes: 60 }],
        ['Foto Wisuda', 'Graduation Photos', '毕业照', 250_000, { minutes: 45 }],
        ['Foto Prewedding', 'Pre-Wedding Photos', '婚纱照', 1_500_000, { from: true, minutes: 240 }],
        ['Foto Produk per Item', 'Product Photos per Item', '产品照 每件', 50_000, { minutes: 20 }],
      ]),
      ...section('Tambahan', [
        ['Cetak 4R', '4R Print', '冲印 4R', 5_000, { isGood: true, noStock: true }],
        [
          'Cetak 10R & Bingkai',
          '10R Print & Frame',
          '冲印 10R 含相框',
          85_000,
          { isGood: true, noStock: true },
        ],
        ['Tambah Orang', 'Extra Person', '加人', 25_000, { isExtra: true }],
      ]),
    ],
  },
];
