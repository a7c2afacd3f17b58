import { type TypeSetup, TypeSetups, type WorkerTerms } from '@meradin/wire/outlet/typeSetups';
import { resource } from '../core/resource.ts';

export const typeSetupRoutes = resource('type_setups', (route) => {
  route.open.get(
    '/v1/type-setups',
    { who: { anyone: 'The same for everybody, and read before the sign-up.' }, answer: TypeSetups },
    () => typeSetups,
  );
});

type Words = [id: string, en: string, zh: string];
const byLocale = ([id, en, zh]: Words) => ({ 'id-ID': id, 'en-US': en, 'zh-CN': zh });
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

interface Kind extends Partial<TypeSetup> {
  hours: [open: string, close: string];
  payFirst?: boolean;
}

const cafe = (open: string, close: string, payFirst = false): Kind => ({
  modules: ['buku_menu', 'mode_meja', 'absensi'],
  recommended: ['buku_menu'],
  hours: [open, close],
  payFirst,
});
const served = (worker_terms: WorkerTerms, recommended: string[], more: Partial<Kind> = {}): Kind => ({
  modules: [...recommended, 'kartu_stempel', 'poin_member', 'absensi'],
  recommended,
  worker_terms,
  tips: true,
  receipt_role: true,
  hours: ['09:00', '20:00'],
  ...more,
});
const leftWithUs = (worker_terms: WorkerTerms, more: Partial<Kind> = {}): Kind =>
  served(worker_terms, ['titipan'], { tips: false, receipt_role: false, ...more });

const KINDS: Record<string, Kind> = {
  coffee_shop: cafe('08:00', '22:00', true),
  bakery: cafe('07:00', '21:00', true),
  bubble_tea: cafe('10:00', '22:00', true),
  es_krim: cafe('10:00', '22:00', true),
  minuman_esteh: cafe('10:00', '22:00', true),
  jajanan_gorengan: cafe('10:00', '22:00', true),
  warkop_warmindo: cafe('06:00', '23:59'),
  warung_padang: cafe('07:00', '21:00'),
  restoran_indonesia: cafe('10:00', '22:00'),
  restoran_jepang: cafe('10:00', '22:00'),
  restoran_cina: cafe('10:00', '22:00'),
  bar: { ...cafe('17:00', '01:00'), tax_hint: 'pbjt' },

  barbershop: served(BARBER, ['antrian', 'booking'], { line_icon: 'scissors', hours: ['10:00', '21:00'] }),
  salon: served(STYLIST, ['booking', 'paket_sesi'], { line_icon: 'scissors' }),
  salon_muslimah: served(STYLIST, ['booking', 'paket_sesi'], { line_icon: 'scissors' }),
  spa: served(THERAPIST, ['booking', 'paket_sesi'], { tax_hint: 'pbjt', hours: ['10:00', '21:00'] }),
  klinik_gigi: served(DOCTOR, ['booking', 'antrian'], { tips: false }),
  gym_fitness: served(TRAINER, ['member_bulanan', 'jadwal_kelas'], {
    tips: false,
    tax_hint: 'pbjt',
    day_pass: true,
    hours: ['06:00', '22:00'],
  }),
  kursus_les: served(TEACHER, ['member_bulanan', 'jadwal_kelas'], { tips: false, kursus: true }),
  laundry_kiloan: leftWithUs(terms(['petugas', 'staff member', '服务人员']), {
    recommended: ['titipan', 'jual_per_kg'],
    modules: ['titipan', 'jual_per_kg', 'poin_member', 'absensi'],
    hours: ['07:00', '21:00'],
  }),
  penjahit: leftWithUs(TAILOR, { line_icon: 'scissors' }),
  servis_hp: leftWithUs(TECHNICIAN, { line_icon: 'wrench', board_icon: 'phone', hours: ['10:00', '21:00'] }),
  bengkel_motor: leftWithUs(MECHANIC, {
    line_icon: 'wrench',
    board_icon: 'wrench',
    hours: ['08:00', '17:00'],
  }),
};

const perKind = <T>(value: (kind: Kind) => T) =>
  Object.fromEntries(Object.entries(KINDS).map(([slug, kind]) => [slug, value(kind)]));

const typeSetups: TypeSetups = {
  types: Object.entries(KINDS).map(([slug, { hours: _hours, payFirst: _payFirst, ...kind }]) => ({
    slug,
    modules: [],
    recommended: [],
    tax_hint: null,
    tips: false,
    line_icon: null,
    board_icon: null,
    receipt_role: false,
    ...kind,
  })),
  opening_hours: perKind(({ hours: [open, close] }) => ({ open, close })),
  pay_modes: { types: perKind(({ payFirst }) => (payFirst ? 'pay_first' : 'order_first')) },
  first_run: {
    types: perKind(({ worker_terms, tax_hint }) => [
      ...(worker_terms ? (['petugas', 'komisi'] as const) : (['halal'] as const)),
      'qris',
      ...(tax_hint ? (['pbjt'] as const) : []),
    ]),
  },
};
