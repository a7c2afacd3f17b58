import { type BusinessPack, type PackItem, section } from './packParts';

/** What treats a patient bears no PPN. */
const patients = (slug: string, items: readonly PackItem[]): BusinessPack => ({
  slug,
  vertical: 'service',
  items: items.map((item) => ({ ...item, noPpn: true })),
});

/** Massage, and everything for which people and animals are treated. */
export const healthPacks: readonly BusinessPack[] = [
  {
    slug: 'spa_pijat',
    vertical: 'service',
    items: [
      ...section('Pijat', [
        [
          'Pijat Tradisional 60 Menit',
          'Traditional Massage, 60 Min',
          '传统按摩 60分钟',
          120_000,
          { minutes: 60 },
        ],
        [
          'Pijat Tradisional 90 Menit',
          'Traditional Massage, 90 Min',
          '传统按摩 90分钟',
          165_000,
          { minutes: 90 },
        ],
        ['Hot Stone Massage', 'Hot Stone Massage', '热石按摩', 225_000, { minutes: 90 }],
        ['Aromaterapi', 'Aromatherapy Massage', '精油按摩', 180_000, { minutes: 75 }],
        ['Pijat Hamil', 'Prenatal Massage', '孕妇按摩', 175_000, { minutes: 60 }],
      ]),
      ...section('Perawatan', [
        ['Lulur Badan', 'Body Scrub', '身体磨砂', 130_000, { minutes: 45 }],
        ['Totok Wajah', 'Face Acupressure', '面部穴位按摩', 75_000, { minutes: 30 }],
        ['Paket Spa 2 Jam', '2-Hour Spa', '水疗 2小时', 275_000, { minutes: 120 }],
      ]),
      ...section('Paket Sesi', [
        [
          ...(['Paket 5x Pijat 60 Menit', '5 Massages, 60 Min', '按摩60分钟 5次', 540_000] as const),
          { paket: [['Pijat Tradisional 60 Menit', 5]] },
        ],
      ]),
    ],
  },
  {
    slug: 'refleksi',
    vertical: 'service',
    items: [
      ...section('Pijat', [
        ['Refleksi Kaki 60 Menit', 'Foot Reflexology, 60 Min', '足底按摩 60分钟', 80_000, { minutes: 60 }],
        ['Refleksi Kaki 90 Menit', 'Foot Reflexology, 90 Min', '足底按摩 90分钟', 110_000, { minutes: 90 }],
        ['Pijat Punggung 30 Menit', 'Back Massage, 30 Min', '背部按摩 30分钟', 50_000, { minutes: 30 }],
        ['Pijat Badan 60 Menit', 'Body Massage, 60 Min', '全身按摩 60分钟', 100_000, { minutes: 60 }],
        ['Totok Wajah', 'Face Acupressure', '面部穴位按摩', 60_000, { minutes: 30 }],
        ['Kerokan', 'Coin Scraping', '刮痧', 40_000, { minutes: 20 }],
      ]),
      ...section('Paket Sesi', [
        [
          ...(['Paket 10x Refleksi', '10 Reflexology Sessions', '足底按摩 10次', 700_000] as const),
          { paket: [['Refleksi Kaki 60 Menit', 10]] },
        ],
      ]),
    ],
  },
  {
    slug: 'bekam_akupuntur',
    vertical: 'service',
    items: [
      ...section('Terapi', [
        ['Bekam Basah', 'Wet Cupping', '湿拔罐', 100_000, { minutes: 45 }],
        ['Bekam Kering', 'Dry Cupping', '干拔罐', 75_000, { minutes: 30 }],
        ['Akupuntur', 'Acupuncture', '针灸', 150_000, { minutes: 45 }],
        ['Akupuntur Wajah', 'Facial Acupuncture', '面部针灸', 200_000, { minutes: 60 }],
        ['Moksibusi', 'Moxibustion', '艾灸', 80_000, { minutes: 30 }],
        ['Gurah', 'Gurah', '草药清鼻', 100_000, { minutes: 30 }],
      ]),
      ...section('Paket Sesi', [
        ['Paket 5x Akupuntur', '5 Acupuncture Sessions', '针灸 5次', 675_000, { paket: [['Akupuntur', 5]] }],
      ]),
    ],
  },
  patients('klinik_gigi', [
    ...section('Pemeriksaan', [
      ['Konsultasi Gigi', 'Dental Consultation', '牙科咨询', 75_000, { minutes: 20 }],
      ['Rontgen Gigi', 'Dental X-Ray', '牙科X光', 100_000, { minutes: 15 }],
    ]),
    ...section('Tindakan', [
      ['Scaling', 'Scaling', '洗牙', 250_000, { minutes: 45 }],
      ['Tambal Gigi', 'Filling', '补牙', 250_000, { from: true, minutes: 45 }],
      ['Cabut Gigi Susu', 'Milk Tooth Extraction', '拔乳牙', 150_000, { minutes: 20 }],
      ['Cabut Gigi Dewasa', 'Tooth Extraction', '拔牙', 300_000, { from: true, minutes: 45 }],
      ['Perawatan Saluran Akar', 'Root Canal Treatment', '根管治疗', 500_000, { from: true, minutes: 60 }],
      ['Bleaching', 'Whitening', '牙齿美白', 1_500_000, { minutes: 90 }],
      ['Pasang Behel', 'Braces', '戴牙套', 5_000_000, { from: true, minutes: 90 }],
      ['Kontrol Behel', 'Braces Check', '牙套复诊', 200_000, { minutes: 30 }],
    ]),
  ]),
  patients('klinik_dokter', [
    ...section('Pemeriksaan', [
      ['Konsultasi Dokter Umum', 'GP Consultation', '全科门诊', 75_000, { minutes: 15 }],
      ['Konsultasi Dokter Spesialis', 'Specialist Consultation', '专科门诊', 200_000, { minutes: 20 }],
      ['Surat Keterangan Sehat', 'Health Certificate', '健康证明', 50_000, { minutes: 15 }],
      ['Cek Gula Darah', 'Blood Sugar Test', '血糖检测', 25_000, { minutes: 10 }],
      ['Cek Kolesterol', 'Cholesterol Test', '胆固醇检测', 35_000, { minutes: 10 }],
      ['Cek Asam Urat', 'Uric Acid Test', '尿酸检测', 25_000, { minutes: 10 }],
    ]),
    ...section('Tindakan', [
      ['Rawat Luka', 'Wound Care', '伤口护理', 75_000, { from: true, minutes: 20 }],
      ['Suntik Vitamin', 'Vitamin Injection', '维生素注射', 100_000, { minutes: 10 }],
      ['Nebulizer', 'Nebuliser', '雾化治疗', 75_000, { minutes: 20 }],
      ['Sunat', 'Circumcision', '割礼', 1_500_000, { from: true, minutes: 60 }],
    ]),
  ]),
  patients('fisioterapi', [
    ...section('Terapi', [
      ['Pemeriksaan Awal', 'First Assessment', '首次评估', 150_000, { minutes: 45 }],
      ['Fisioterapi 60 Menit', 'Physiotherapy, 60 Min', '物理治疗 60分钟', 200_000, { minutes: 60 }],
      ['Terapi Ultrasound', 'Ultrasound Therapy', '超声波治疗', 125_000, { minutes: 30 }],
      ['Terapi Cedera Olahraga', 'Sports Injury Therapy', '运动损伤治疗', 250_000, { minutes: 60 }],
      ['Terapi Pasca Stroke', 'Post-Stroke Therapy', '中风康复', 250_000, { minutes: 60 }],
      ['Fisioterapi Anak', "Children's Physiotherapy", '儿童物理治疗', 200_000, { minutes: 45 }],
      ['Kunjungan ke Rumah', 'Home Visit', '上门治疗', 350_000, { minutes: 90 }],
    ]),
    ...section('Paket Sesi', [
      [
        ...(['Paket 5x Fisioterapi', '5 Physiotherapy Sessions', '物理治疗 5次', 900_000] as const),
        { paket: [['Fisioterapi 60 Menit', 5]] },
      ],
    ]),
  ]),
  patients('bidan', [
    ...section('Pemeriksaan', [
      ['Periksa Kehamilan', 'Pregnancy Check', '产检', 75_000, { minutes: 20 }],
      ['Periksa Bayi', 'Baby Check', '婴儿检查', 50_000, { minutes: 20 }],
      ['Imunisasi', 'Immunisation', '疫苗接种', 75_000, { from: true, minutes: 15 }],
    ]),
    ...section('Tindakan', [
      ['Suntik KB 1 Bulan', 'Contraceptive Injection, 1 Month', '避孕针 1个月', 35_000, { minutes: 10 }],
      ['Suntik KB 3 Bulan', 'Contraceptive Injection, 3 Months', '避孕针 3个月', 30_000, { minutes: 10 }],
      ['Pasang IUD', 'IUD Insertion', '上环', 350_000, { minutes: 30 }],
      ['Persalinan Normal', 'Normal Delivery', '顺产', 2_500_000, { from: true, isExtra: true }],
      ['Tindik Bayi', 'Baby Ear Piercing', '婴儿打耳洞', 75_000, { minutes: 15 }],
      ['Pijat Bayi', 'Baby Massage', '婴儿按摩', 75_000, { minutes: 30 }],
    ]),
  ]),
  patients('klinik_hewan', [
    ...section('Pemeriksaan', [
      ['Konsultasi Dokter Hewan', 'Vet Consultation', '兽医门诊', 75_000, { minutes: 20 }],
      ['Tes Darah', 'Blood Test', '血液检查', 250_000, { from: true, minutes: 20 }],
    ]),
    ...section('Tindakan', [
      ['Vaksin Kucing', 'Cat Vaccination', '猫疫苗', 175_000, { minutes: 15 }],
      ['Vaksin Anjing', 'Dog Vaccination', '狗疫苗', 200_000, { minutes: 15 }],
      ['Vaksin Rabies', 'Rabies Vaccination', '狂犬疫苗', 100_000, { minutes: 15 }],
      ['Obat Cacing', 'Deworming', '驱虫', 35_000, { minutes: 10 }],
      ['Steril Kucing Jantan', 'Male Cat Neutering', '公猫绝育', 350_000, { minutes: 60 }],
      ['Steril Kucing Betina', 'Female Cat Spaying', '母猫绝育', 550_000, { minutes: 90 }],
      ['Rawat Inap per Hari', 'Inpatient Care per Day', '住院 每天', 150_000, { from: true, isExtra: true }],
    ]),
  ]),
];
