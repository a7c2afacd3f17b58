import type { Vertical } from './vertical.ts';

/** What owners say that they run. */
export const BUSINESS_GROUPS = ['fnb', 'hiburan', 'retail', 'service'] as const;
export type BusinessGroup = (typeof BUSINESS_GROUPS)[number];

/** Places that rent by the hour serve food and drink, too. */
export const businessGroupVertical = (group: BusinessGroup): Vertical =>
  group === 'hiburan' ? 'fnb' : group;

/** How many types of a group are shown before anybody searches. */
const LEADING = 12;

/** The `business_type` of outlets. Those that most owners look for stand first. */
const SLUGS = {
  fnb: [
    'coffee_shop',
    'restoran_indonesia',
    'warung_makan',
    'ayam_geprek',
    'bakso_mie',
    'warkop_warmindo',
    'minuman_esteh',
    'bakery',
    'warung_padang',
    'jajanan_gorengan',
    'catering',
    'restoran_jepang',
    'nasgor_tenda',
    'sate_bakaran',
    'soto_sop',
    'pecel_lele',
    'seblak',
    'rice_bowl',
    'bubur_sarapan',
    'dimsum',
    'martabak',
    'burger_kebab',
    'bubble_tea',
    'es_krim',
    'kue_dessert',
    'restoran_cina',
    'masakan_korea',
    'western_steak',
    'seafood_resto',
    'bbq_shabu',
    'angkringan',
    'bar',
  ],
  hiburan: ['billiard', 'console', 'karaoke', 'lapangan', 'warnet', 'mahjong', 'board_game', 'ruang_sewa'],
  retail: [
    'warung_kelontong',
    'minimarket',
    'pakaian',
    'konter_hp',
    'kosmetik',
    'frozen_food',
    'buah_sayur',
    'atk_fotokopi',
    'bahan_kue',
    'toko_bangunan',
    'oleh_oleh',
    'pet_shop',
    'hijab_muslim',
    'sepatu_tas',
    'perlengkapan_bayi',
    'daging_ikan',
    'makanan_kemasan',
    'galon_gas',
    'suku_cadang',
    'toko_bunga',
  ],
  service: [
    'barbershop',
    'salon',
    'laundry_kiloan',
    'bengkel_motor',
    'servis_hp',
    'spa_pijat',
    'cuci_kendaraan',
    'gym_fitness',
    'klinik_gigi',
    'penjahit',
    'pet_grooming',
    'kursus_les',
    'salon_muslimah',
    'nail_art',
    'eyelash_alis',
    'mua',
    'henna',
    'tattoo_piercing',
    'klinik_kecantikan',
    'refleksi',
    'bekam_akupuntur',
    'klinik_dokter',
    'fisioterapi',
    'bidan',
    'laundry_satuan',
    'bengkel_mobil',
    'reparasi_sepatu',
    'studio_yoga_pilates',
    'penitipan_hewan',
    'klinik_hewan',
    'studio_foto',
  ],
} as const satisfies Record<BusinessGroup, readonly string[]>;
export type SlugOf<Group extends BusinessGroup> = (typeof SLUGS)[Group][number];
export type BusinessTypeSlug = SlugOf<BusinessGroup>;

/** Halls begin with what they rent out, and whoever sells groceries with one list. */
const packOf = (group: BusinessGroup, slug: BusinessTypeSlug): string | null =>
  group === 'hiburan' ? null : ['warung_kelontong', 'minimarket'].includes(slug) ? 'retail' : slug;

export interface BusinessType {
  slug: BusinessTypeSlug;
  group: BusinessGroup;
  vertical: Vertical;
  /** Its own starter list; null where others have to do. */
  pack: string | null;
  /** Its place among those that are shown first; null for the others. */
  rank: number | null;
}

export const BUSINESS_TYPES: readonly BusinessType[] = BUSINESS_GROUPS.flatMap((group) =>
  SLUGS[group].map((slug, at) => ({
    slug,
    group,
    vertical: businessGroupVertical(group),
    pack: packOf(group, slug),
    rank: at < LEADING ? at + 1 : null,
  })),
);

const bySlug = new Map<string, BusinessType>(BUSINESS_TYPES.map((type) => [type.slug, type]));
export const businessTypeBySlug = (slug: string | null | undefined): BusinessType | undefined =>
  bySlug.get(slug ?? '');

/** Before an owner's own word for a kind that has no name here: "sewa:Panahan". */
const OWN_KINDS: Record<string, Vertical | 'any'> = { lainnya: 'any', jasa: 'service', sewa: 'fnb' };

/** What an owner calls a business whose type has no name here. */
export const ownBusinessType = (group: BusinessGroup, word: string): string =>
  `${group === 'hiburan' ? 'sewa' : group === 'service' ? 'jasa' : 'lainnya'}:${word.trim()}`;

/** The owner's own word; undefined for a type of the list. */
export const ownTypeWord = (type: string | null | undefined): string | undefined =>
  /^(?:lainnya|jasa|sewa):\s*(.*\S)/.exec(type ?? '')?.[1];

export const isHiburanBusinessType = (type: string | null | undefined): boolean =>
  businessTypeBySlug(type)?.group === 'hiburan' || type?.startsWith('sewa:') === true;

/** What the owner of an outlet once chose. */
export const outletGroup = (outlet: { vertical: Vertical; business_type?: string }): BusinessGroup =>
  outlet.vertical === 'fnb' && isHiburanBusinessType(outlet.business_type) ? 'hiburan' : outlet.vertical;

/** Whether an outlet of this kind can be of that type: one of the list, or an own word. */
export function businessTypeFits(type: string, vertical: Vertical): boolean {
  const known = businessTypeBySlug(type);
  if (known) return known.vertical === vertical;
  const [kind = '', ...word] = type.split(':');
  if (!Object.hasOwn(OWN_KINDS, kind) || word.join(':').trim() === '') return false;
  return OWN_KINDS[kind] === 'any' || OWN_KINDS[kind] === vertical;
}
