/*
 * Picks one bundled picture for a business type and draws it as a square of `size`. The four
 * tables map the slugs of each group to file names and are merged into one lookup. A type outside
 * the list falls back to a general picture, chosen by the word before its colon or else by
 * `isShop`, so some file name always results.
 */
import { type BusinessTypeSlug, businessTypeBySlug, type SlugOf } from '@meradin/domain/outlet/businessType';
import { Image } from 'react-native';
import type { TypePictureProps } from './setupSlots';

/**
 * Takes in the PNGs of this one folder, without subfolders, when the app is bundled. Keys look
 * like "./kopi.png", and asking for a name that isn't there throws.
 */
const files = require.context('../../../assets/business-types', false, /\.png$/);

/**
 * Values are file names without folder or ending. The `Record` type makes a slug without a picture
 * a compile error, but it can't tell whether the file exists.
 */
const FOOD: Record<SlugOf<'fnb'>, string> = {
  coffee_shop: 'kopi',
  restoran_indonesia: 'indonesia',
  warung_makan: 'warung',
  ayam_geprek: 'ayam',
  bakso_mie: 'bakso',
  warkop_warmindo: 'warkop',
  minuman_esteh: 'minuman',
  bakery: 'roti',
  warung_padang: 'daging',
  jajanan_gorengan: 'jajanan',
  catering: 'catering',
  restoran_jepang: 'jepang',
  nasgor_tenda: 'nasgor',
  sate_bakaran: 'sate',
  soto_sop: 'soto',
  pecel_lele: 'pecel',
  seblak: 'seblak',
  rice_bowl: 'ricebowl',
  bubur_sarapan: 'bubur',
  dimsum: 'dimsum',
  martabak: 'martabak',
  burger_kebab: 'burger',
  bubble_tea: 'boba',
  es_krim: 'eskrim',
  kue_dessert: 'kue',
  restoran_cina: 'cina',
  masakan_korea: 'korea',
  western_steak: 'western',
  seafood_resto: 'seafood_resto',
  bbq_shabu: 'bbq',
  angkringan: 'angkringan',
  bar: 'bar',
};
const HALLS: Record<SlugOf<'hiburan'>, string> = {
  billiard: 'r_billiard',
  console: 'r_console',
  karaoke: 'r_karaoke',
  lapangan: 'r_futsal',
  warnet: 'warnet',
  mahjong: 'r_mahjong',
  board_game: 'r_boardgame',
  ruang_sewa: 'r_meeting',
};
/**
 * Pictures may be shared: `daging_ikan` uses the same file as `warung_padang` among the food
 * types, so replacing "daging" changes both.
 */
const SHOPS: Record<SlugOf<'retail'>, string> = {
  warung_kelontong: 'kelontong',
  minimarket: 'minimarket',
  pakaian: 'pakaian',
  konter_hp: 'konter',
  kosmetik: 'kosmetik',
  frozen_food: 'frozen',
  buah_sayur: 'buah',
  atk_fotokopi: 'atk',
  bahan_kue: 'bahankue',
  toko_bangunan: 'bangunan',
  oleh_oleh: 'oleh',
  pet_shop: 'petshop',
  hijab_muslim: 'hijab',
  sepatu_tas: 'sepatu',
  perlengkapan_bayi: 'bayi',
  daging_ikan: 'daging',
  makanan_kemasan: 'kemasan',
  galon_gas: 'galon',
  suku_cadang: 'otomotif',
  toko_bunga: 'bunga',
};
const SERVICES: Record<SlugOf<'service'>, string> = {
  barbershop: 's_barber',
  salon: 's_salon',
  laundry_kiloan: 's_laundry',
  bengkel_motor: 's_bengkel_motor',
  servis_hp: 's_servis_hp',
  spa_pijat: 's_spa',
  cuci_kendaraan: 's_carwash',
  gym_fitness: 's_gym',
  klinik_gigi: 's_gigi',
  penjahit: 's_penjahit',
  pet_grooming: 's_pet',
  kursus_les: 's_kursus',
  salon_muslimah: 's_salon_muslimah',
  nail_art: 's_nail',
  eyelash_alis: 's_eyelash',
  mua: 's_mua',
  henna: 's_henna',
  tattoo_piercing: 's_tattoo',
  klinik_kecantikan: 's_klinik',
  refleksi: 's_refleksi',
  bekam_akupuntur: 's_bekam',
  klinik_dokter: 's_dokter',
  fisioterapi: 's_fisio',
  bidan: 's_bidan',
  laundry_satuan: 's_laundry_satuan',
  bengkel_mobil: 's_bengkel_mobil',
  reparasi_sepatu: 's_sol',
  studio_yoga_pilates: 's_yoga',
  penitipan_hewan: 's_petshop',
  klinik_hewan: 's_vet',
  studio_foto: 's_studio_foto',
};
/**
 * Merging is enough because a slug is looked up without its group. If two tables had the same
 * slug, the later one would win.
 */
const OF_TYPE: Record<BusinessTypeSlug, string> = { ...FOOD, ...HALLS, ...SHOPS, ...SERVICES };

/** Of a kind that an owner has written. */
const OF_WORD: Record<string, string> = { sewa: 'r_other', jasa: 's_other' };

/** What such a business looks like: a type of the list, or an own word such as "sewa:Panahan". */
export function KnownPicture({ type, isShop, size }: TypePictureProps) {
  const known = businessTypeBySlug(type);
  // "sewa:Panahan" is cut to "sewa" and gives "r_other". A text without a colon is looked up
  // whole, and whatever `OF_WORD` lacks goes by `isShop`.
  const other = OF_WORD[type.split(':')[0]!] ?? (isShop ? 'lainnya_toko' : 'lainnya_fnb');
  // `coffee_shop` becomes "./kopi.png". A listed type never uses `other`, even though that is
  // worked out first.
  const file = files(`./${known ? OF_TYPE[known.slug] : other}.png`);
  // Bundlers disagree on what a picture exports.
  return <Image source={file.default ?? file} style={{ width: size, height: size }} />;
}
