/*
 * Says for each type of business which modules fit it, which of them are recommended, when it
 * opens and how it words things. Services have a table of their own, while the other groups get a
 * setup by group; kindOf chooses between the two and the lookups of a setup go through it. The
 * public answer is put together once, when the module loads, so the tables and helpers it reads
 * must stand above it. The smaller exported functions answer for a single type and take an owner's
 * own word as well.
 */
import {
  BUSINESS_TYPES,
  type BusinessTypeSlug,
  businessTypeBySlug,
  type SlugOf,
} from '@meradin/domain/outlet/businessType';
import type { OutletModuleKey } from '@meradin/wire/outlet/outletModules';
import { type TypeSetup, TypeSetups, type WorkerTerms } from '@meradin/wire/outlet/typeSetups';
import { resource } from '../core/resource.ts';

/**
 * The handler names typeSetups before that constant has its value; this works because the arrow
 * function runs only when a request comes in. All callers get the same object, so it must not be
 * changed.
 */
export const typeSetupRoutes = resource('type_setups', (route) => {
  route.open.get(
    '/v1/type-setups',
    { who: { anyone: 'The same for everybody, and read before the sign-up.' }, answer: TypeSetups },
    () => typeSetups,
  );
});

/**
 * byLocale relies on this order alone. Two swapped words would still compile and turn up in the
 * wrong language.
 */
type Words = [id: string, en: string, zh: string];
const byLocale = ([id, en, zh]: Words) => ({ 'id-ID': id, 'en-US': en, 'zh-CN': zh });
/**
 * The first triple is the noun for a worker and the rest become roles in the order given: BARBER
 * has one noun and two roles.
 */
const terms = (noun: Words, ...roles: Words[]): WorkerTerms => ({
  noun: byLocale(noun),
  roles: roles.map(byLocale),
});

const BARBER = terms(
  ['kapster', 'barber', '理发师'],
  ['Kapster', 'Barber', '理发师'],
  ['Kapster senior', 'Senior barber', '资深理发师'],
);
const STYLIST = terms(
  ['stylist', 'stylist', '造型师'],
  ['Stylist', 'Stylist', '造型师'],
  ['Asisten', 'Assistant', '助理'],
);
const THERAPIST = terms(['terapis', 'therapist', '理疗师'], ['Terapis', 'Therapist', '理疗师']);
const MECHANIC = terms(
  ['mekanik', 'mechanic', '技师'],
  ['Mekanik', 'Mechanic', '技师'],
  ['Pembantu', 'Helper', '学徒'],
);
const TECHNICIAN = terms(['teknisi', 'technician', '技术员'], ['Teknisi', 'Technician', '技术员']);
const TAILOR = terms(['penjahit', 'tailor', '裁缝'], ['Penjahit', 'Tailor', '裁缝']);
const TEACHER = terms(['pengajar', 'teacher', '老师'], ['Pengajar', 'Teacher', '老师']);
const TRAINER = terms(['instruktur', 'instructor', '教练'], ['Instruktur', 'Instructor', '教练']);
const DOCTOR = terms(
  ['dokter', 'doctor', '医生'],
  ['Dokter', 'Doctor', '医生'],
  ['Perawat', 'Nurse', '护士'],
);
const GROOMER = terms(['groomer', 'groomer', '宠物美容师'], ['Groomer', 'Groomer', '宠物美容师']);
const ARTIST = terms(['artis', 'artist', '技师'], ['Artis', 'Artist', '技师']);
const PHOTOGRAPHER = terms(
  ['fotografer', 'photographer', '摄影师'],
  ['Fotografer', 'Photographer', '摄影师'],
);
const MIDWIFE = terms(['bidan', 'midwife', '助产士'], ['Bidan', 'Midwife', '助产士']);
const STAFF = terms(['petugas', 'staff member', '服务人员'], ['Petugas', 'Staff member', '服务人员']);

/**
 * Clock times as HH:MM. A close that is earlier than the open lies past midnight, as with 17:00 to
 * 01:00 for a bar.
 */
type Hours = [open: string, close: string];

/**
 * What the tables hold for one type. The optional fields are those of TypeSetup, and typeSetups
 * fills the gaps with defaults; hours is extra and is taken out again before the types are sent.
 */
interface Kind extends Partial<Omit<TypeSetup, 'slug' | 'modules' | 'recommended'>> {
  modules: OutletModuleKey[];
  /** Switched on by themselves once they can be used. */
  recommended: OutletModuleKey[];
  hours: Hours;
}

const EARLY: Hours = ['06:00', '14:00'];
const EVENING: Hours = ['17:00', '00:00'];
/**
 * Only the exceptions stand here. A food type without an entry gets 10:00 to 22:00 from kindOf.
 */
const FOOD_HOURS: Partial<Record<BusinessTypeSlug, Hours>> = {
  coffee_shop: ['08:00', '22:00'],
  bakery: ['07:00', '21:00'],
  warung_padang: ['07:00', '21:00'],
  warung_makan: ['07:00', '21:00'],
  warkop_warmindo: ['06:00', '00:00'],
  bubur_sarapan: EARLY,
  nasgor_tenda: EVENING,
  pecel_lele: EVENING,
  sate_bakaran: EVENING,
  martabak: EVENING,
  angkringan: EVENING,
  bar: ['17:00', '01:00'],
};
/** Where people get what they order at a counter. */
const PAY_FIRST: readonly BusinessTypeSlug[] = [
  ...(['coffee_shop', 'bakery', 'bubble_tea', 'es_krim', 'minuman_esteh', 'jajanan_gorengan'] as const),
  ...(['burger_kebab', 'rice_bowl', 'martabak', 'kue_dessert'] as const),
];
/** They sell on account from their first day. */
const NEIGHBOURS_EAT: readonly BusinessTypeSlug[] = [
  'warung_makan',
  'warkop_warmindo',
  'warung_padang',
  'angkringan',
];

/**
 * The base for services: the offered modules are the recommended ones plus three that go with
 * each, and `more` is spread last so that it can replace any field. Replacing recommended there
 * does not rebuild modules, which still come from the argument. That is why laundry_kiloan gives
 * both lists, and by doing so also goes without kartu_stempel.
 */
const served = (
  worker_terms: WorkerTerms,
  recommended: OutletModuleKey[],
  more: Partial<Kind> = {},
): Kind => ({
  modules: [...recommended, 'kartu_stempel', 'poin_member', 'absensi'],
  recommended,
  worker_terms,
  tips: true,
  receipt_role: true,
  hours: ['09:00', '20:00'],
  ...more,
});
/**
 * Tips and the role on the receipt are off here, but `more` comes after them and may switch them
 * on again.
 */
const leftWithUs = (worker_terms: WorkerTerms, more: Partial<Kind> = {}): Kind =>
  served(worker_terms, ['titipan'], { tips: false, receipt_role: false, ...more });
/**
 * Only tips are switched off; the worker's role stays on the receipt, unlike with leftWithUs.
 */
const patients = (worker_terms: WorkerTerms): Kind =>
  served(worker_terms, ['booking', 'antrian'], { tips: false });

/** What customers leave there, as the till says it. */
const leaves = (...left: Words): Pick<Kind, 'copy'> => ({
  copy: { 'fitur.mod.titipan.desc': byLocale(left) },
});
/**
 * Both this and PIECES fill the single field copy. Spreading the two into one type would keep only
 * the later one, so a type that needs both has to merge their copy objects.
 */
const WASHES = leaves(
  'Cucian ditinggal dulu, diambil nanti',
  'Washes are left and fetched later',
  '先留下衣物，洗好后来取',
);

/** Shoes and dresses are counted by the piece, in no bag. */
const PIECES: Pick<Kind, 'copy'> = {
  copy: {
    'titipanForm.bags': byLocale(['Barang', 'Items', '件数']),
    'titipanPrinted.noPrinter': byLocale([
      'Belum ada printer. Tulis nomornya di tiap barang.',
      'No printer yet. Write the number on each item.',
      '尚无打印机，请把单号写在每件上。',
    ]),
    'titipanHandover.bags': byLocale(['barang', '{n:item|items}', '件']),
    'titipanHandover.ofBags': byLocale(['dari {n} barang', 'of {n} items', '共 {n} 件']),
    'titipanHandover.handSome': byLocale([
      'Serahkan {n} barang',
      'Hand over {n} {n:item|items}',
      '交付 {n} 件',
    ]),
    'titipanHandover.someGone': byLocale([
      '{n} barang {nota} sudah diserahkan',
      '{n} {n:item|items} of {nota} handed over',
      '{nota} 已交付 {n} 件',
    ]),
    'titipanBoard.partial': byLocale([
      'Sudah diambil {n} dari {bags} barang',
      '{n} of {bags} items picked up',
      '已取 {n}/{bags} 件',
    ]),
    'dropoff.set.counts_bags': byLocale(['Hitung barangnya', 'Count the items', '清点件数']),
    'dropoff.set.counts_bags.desc': byLocale([
      'Supaya bisa diambil sebagian',
      'So that some can be picked up first',
      '这样可以先取走一部分',
    ]),
    'dropoff.set.print_bag_labels': byLocale([
      'Cetak label tiap barang',
      'Print a label for each item',
      '为每件打印标签',
    ]),
  },
};

/**
 * The `as const` keeps the icon a literal, which the type of line_icon can check, instead of
 * widening it to any string.
 */
const HAIR = { line_icon: 'scissors' } as const;
/**
 * The cast on the hours is needed: under `as const` the pair would become read-only, and Hours is
 * a tuple that can be written.
 */
const WORKSHOP = { line_icon: 'wrench', board_icon: 'wrench', hours: ['08:00', '17:00'] as Hours } as const;
const LATE: Hours = ['10:00', '21:00'];

/**
 * The Record type asks for each slug of the service group, so a new service does not compile until
 * it has a setup here, and the lookup in kindOf finds one for each. Types that share a constant
 * such as HAIR or WORKSHOP change together when it is edited.
 */
const SERVICES: Record<SlugOf<'service'>, Kind> = {
  barbershop: served(BARBER, ['antrian', 'booking'], { ...HAIR, hours: LATE }),
  salon: served(STYLIST, ['booking', 'paket_sesi'], HAIR),
  salon_muslimah: served(STYLIST, ['booking', 'paket_sesi'], HAIR),
  nail_art: served(ARTIST, ['booking'], { hours: LATE }),
  eyelash_alis: served(ARTIST, ['booking'], { hours: LATE }),
  mua: served(ARTIST, ['booking']),
  henna: served(ARTIST, ['booking']),
  tattoo_piercing: served(ARTIST, ['booking'], { hours: LATE }),
  klinik_kecantikan: served(THERAPIST, ['booking', 'paket_sesi'], { tips: false }),
  spa_pijat: served(THERAPIST, ['booking', 'paket_sesi'], { tax_hint: 'pbjt', hours: LATE }),
  refleksi: served(THERAPIST, ['antrian', 'paket_sesi'], { tax_hint: 'pbjt', hours: LATE }),
  bekam_akupuntur: served(THERAPIST, ['booking', 'paket_sesi'], { tips: false }),
  klinik_gigi: patients(DOCTOR),
  klinik_dokter: patients(DOCTOR),
  klinik_hewan: patients(DOCTOR),
  fisioterapi: served(THERAPIST, ['booking', 'paket_sesi'], { tips: false }),
  bidan: patients(MIDWIFE),
  laundry_kiloan: leftWithUs(STAFF, {
    ...WASHES,
    recommended: ['titipan', 'jual_per_kg'],
    modules: ['titipan', 'jual_per_kg', 'poin_member', 'absensi'],
    hours: ['07:00', '21:00'],
  }),
  laundry_satuan: leftWithUs(STAFF, { ...WASHES, hours: ['07:00', '21:00'] }),
  penjahit: leftWithUs(TAILOR, { ...HAIR, ...PIECES }),
  servis_hp: leftWithUs(TECHNICIAN, {
    ...leaves(
      'HP ditinggal dulu, diambil setelah selesai',
      'Phones are left and fetched when mended',
      '先留下手机，修好后来取',
    ),
    line_icon: 'wrench',
    board_icon: 'phone',
    hours: LATE,
  }),
  reparasi_sepatu: leftWithUs(TECHNICIAN, PIECES),
  bengkel_motor: leftWithUs(MECHANIC, WORKSHOP),
  bengkel_mobil: leftWithUs(MECHANIC, WORKSHOP),
  cuci_kendaraan: served(STAFF, ['titipan', 'antrian'], { hours: ['08:00', '18:00'] }),
  gym_fitness: served(TRAINER, ['member_bulanan', 'jadwal_kelas'], {
    tips: false,
    tax_hint: 'pbjt',
    day_pass: true,
    hours: ['06:00', '22:00'],
  }),
  studio_yoga_pilates: served(TRAINER, ['jadwal_kelas', 'paket_sesi', 'member_bulanan'], {
    tips: false,
    hours: ['06:00', '21:00'],
  }),
  kursus_les: served(TEACHER, ['member_bulanan', 'jadwal_kelas'], { tips: false, kursus: true }),
  pet_grooming: served(GROOMER, ['booking', 'antrian'], HAIR),
  penitipan_hewan: leftWithUs(STAFF),
  studio_foto: served(PHOTOGRAPHER, ['booking']),
};

/**
 * There is no default branch, so a new group makes the compiler complain about a missing return
 * instead of quietly getting some other group's setup.
 */
function kindOf(slug: BusinessTypeSlug): Kind {
  switch (businessTypeBySlug(slug)!.group) {
    case 'service':
      // The compiler does not carry the checked group back to the slug, so the cast says it; it
      // holds only inside this case.
      return SERVICES[slug as SlugOf<'service'>];
    case 'retail':
      // Without worker_terms, tips or tax_hint, the answer falls back to its defaults, and
      // first_run leaves out the steps about staff.
      return {
        modules: ['jual_melebihi_stok', 'buku_menu', 'marketplace', 'pre_order', 'absensi'],
        recommended: [],
        hours: ['08:00', '21:00'],
      };
    case 'hiburan':
      return { modules: ['buku_menu', 'mode_meja', 'absensi'], recommended: [], hours: ['10:00', '23:59'] };
    case 'fnb':
      return {
        modules: ['buku_menu', 'mode_meja', 'absensi'],
        recommended: ['buku_menu'],
        hours: FOOD_HOURS[slug] ?? ['10:00', '22:00'],
      };
  }
}

/** What belongs to a type of business; undefined for an owner's own word. */
export const typeSetupOf = (type: string | undefined): Kind | undefined => {
  // The result still carries hours as a pair, unlike the types in the public answer.
  const known = businessTypeBySlug(type);
  return known && kindOf(known.slug);
};

/** Whether guests usually pay first; undefined where nobody orders food, and for an owner's own word. */
export function payModeOf(type: string | undefined): 'pay_first' | 'order_first' | undefined {
  const known = businessTypeBySlug(type);
  // An unknown word leaves known undefined, which differs from 'fnb' too, so one test covers both
  // ways out. pay_modes filters by the same vertical, and so may rely on an answer for each type
  // it keeps.
  if (known?.vertical !== 'fnb') return undefined;
  // martabak is on the list and gives 'pay_first'; sate_bakaran is not and gives 'order_first'.
  return PAY_FIRST.includes(known.slug) ? 'pay_first' : 'order_first';
}

/** Whether it is a place to eat whose guests pay at the end of the month. */
export const neighboursEatAt = (type: string | undefined): boolean =>
  NEIGHBOURS_EAT.some((slug) => slug === type);

/**
 * Makes a record keyed by slug, with one value worked out from each type's setup. For
 * opening_hours the entry of bar becomes open 17:00 and close 01:00. Passing `of` narrows which
 * types get a key.
 */
const perType = <T>(value: (kind: Kind, slug: BusinessTypeSlug) => T, of = BUSINESS_TYPES) =>
  Object.fromEntries(of.map(({ slug }) => [slug, value(kindOf(slug), slug)]));

/**
 * Each part comes from the same setups, so a change in a table reaches them together. In first_run
 * the order of the steps is fixed: spa_pijat, with worker terms and a tax_hint, gets petugas,
 * komisi, qris and pbjt, while a food type gets halal and qris.
 */
const typeSetups: TypeSetups = {
  types: BUSINESS_TYPES.map(({ slug }) => {
    // The hours are left out because opening_hours sends them by slug. What remains is spread over
    // the defaults, so a type that says nothing of tips or icons answers false and null rather
    // than lacking the field.
    const { hours: _hours, ...kind } = kindOf(slug);
    return {
      slug,
      tax_hint: null,
      tips: false,
      line_icon: null,
      board_icon: null,
      receipt_role: false,
      ...kind,
    };
  }),
  opening_hours: perType(({ hours: [open, close] }) => ({ open, close })),
  pay_modes: {
    types: perType(
      (_, slug) => payModeOf(slug)!,
      BUSINESS_TYPES.filter(({ vertical }) => vertical === 'fnb'),
    ),
  },
  first_run: {
    types: perType(({ worker_terms, tax_hint }, slug) => [
      ...(worker_terms ? (['petugas', 'komisi'] as const) : []),
      ...(businessTypeBySlug(slug)?.vertical === 'fnb' ? (['halal'] as const) : []),
      'qris',
      ...(tax_hint ? (['pbjt'] as const) : []),
    ]),
  },
};
