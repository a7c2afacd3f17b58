/*
 * Gives a business type the key of its translated label and sorts the slugs of service trades into
 * five fixed sections. Neither holds words to show: a caller looks up `labelKey` or
 * `businessTypeLabelKey(slug)` among its texts, where 'salon' stands under 'bizType.salon'.
 */
import type { BusinessTypeSlug } from './businessType.ts';

/** Keys of texts, which come with the till and not with the sign-up. */
export const businessTypeLabelKey = (slug: BusinessTypeSlug): string => `bizType.${slug}`;

/** Sections of the list of services. */
export const JASA_TYPE_GROUPS: readonly {
  key: string;
  labelKey: string;
  /**
   * The type checker refuses a slug that `BusinessTypeSlug` doesn't know, but it doesn't notice
   * one that is left out of the sections or stands in two.
   */
  slugs: readonly BusinessTypeSlug[];
}[] = [
  {
    key: 'kecantikan',
    labelKey: 'jasaGroup.kecantikan',
    slugs: [
      'barbershop',
      'salon',
      'salon_muslimah',
      'nail_art',
      'eyelash_alis',
      'mua',
      'henna',
      'tattoo_piercing',
      'klinik_kecantikan',
    ],
  },
  {
    key: 'kesehatan',
    labelKey: 'jasaGroup.kesehatan',
    slugs: [
      'spa_pijat',
      'refleksi',
      'bekam_akupuntur',
      'klinik_gigi',
      'klinik_dokter',
      'fisioterapi',
      'bidan',
    ],
  },
  {
    key: 'titipan',
    labelKey: 'jasaGroup.titipan',
    slugs: [
      'laundry_kiloan',
      'laundry_satuan',
      'penjahit',
      'servis_hp',
      'bengkel_motor',
      'bengkel_mobil',
      'cuci_kendaraan',
      'reparasi_sepatu',
    ],
  },
  {
    key: 'kelas',
    labelKey: 'jasaGroup.kelas',
    slugs: ['gym_fitness', 'studio_yoga_pilates', 'kursus_les'],
  },
  {
    key: 'lain',
    labelKey: 'jasaGroup.lain',
    slugs: ['pet_grooming', 'penitipan_hewan', 'klinik_hewan', 'studio_foto'],
  },
];
