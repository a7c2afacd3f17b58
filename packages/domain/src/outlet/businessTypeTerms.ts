/*
 * Finds business types by what somebody types, in their displayed names and in further words
 * listed here. `searchBusinessTypes` brings query and names into one form, counts for each type
 * how many of the typed words it holds, keeps those with the highest count and sorts them by group
 * and name. The listed words are compared as they stand, so they must already have the form that
 * `normalizeSearch` returns: lower case, single blanks, no punctuation.
 */
import {
  BUSINESS_TYPES,
  type BusinessGroup,
  type BusinessType,
  type BusinessTypeSlug,
} from './businessType.ts';

/** What owners also call them, beside the names on the screen. */
const TERMS: Partial<Record<BusinessTypeSlug, string>> = {
  coffee_shop: 'kafe cafe espresso kopi susu',
  restoran_indonesia: 'resto rumah makan masakan',
  warung_makan: 'warteg nasi rames kantin sekolah kantor depot',
  ayam_geprek: 'ayam goreng penyet fried chicken',
  bakso_mie: 'mie ayam baso pangsit',
  warkop_warmindo: 'indomie burjo warung kopi mie instan',
  minuman_esteh: 'es teh jus juice thai tea',
  bakery: 'roti kue donat pastry',
  warung_padang: 'nasi padang minang rendang',
  jajanan_gorengan: 'snack cireng batagor siomay pisang pempek empek',
  catering: 'catering katering nasi kotak prasmanan rantang',
  restoran_jepang: 'sushi ramen japanese bento',
  nasgor_tenda: 'nasi goreng mie tek kaki lima gerobak food truck',
  sate_bakaran: 'sate ikan bakar ayam bakar',
  soto_sop: 'soto sop rawon coto',
  pecel_lele: 'lalapan lele penyetan',
  bubble_tea: 'boba milk tea teh susu',
  es_krim: 'gelato ice cream es',
  kue_dessert: 'cake puding tart',
  restoran_cina: 'chinese food bakmi kwetiau',
  masakan_korea: 'korean tteokbokki ramyeon',
  western_steak: 'steak pasta burger pizza',
  seafood_resto: 'ikan kepiting udang',
  bbq_shabu: 'all you can eat hotpot grill',
  bar: 'pub bir cocktail lounge',
  billiard: 'bilyar biliar pool snooker',
  console: 'playstation ps rental game konsol',
  karaoke: 'ktv bernyanyi',
  lapangan: 'futsal badminton bulu tangkis bulutangkis padel tenis mini soccer court',
  warnet: 'internet cafe gaming komputer',
  board_game: 'permainan papan',
  ruang_sewa: 'meeting coworking studio musik band latihan ruang rapat',
  warung_kelontong: 'grocery toko sembako grosir toserba beras telur',
  minimarket: 'swalayan supermarket',
  pakaian: 'baju fashion butik distro kaos sablon',
  konter_hp: 'pulsa handphone aksesoris ponsel',
  kosmetik: 'skincare parfum make up',
  buah_sayur: 'buah sayuran pasar',
  atk_fotokopi: 'alat tulis buku fotocopy photocopy print printing percetakan cetak sablon',
  toko_bangunan: 'hardware store material besi cat semen',
  oleh_oleh: 'souvenir kerajinan',
  suku_cadang: 'motorcycle sparepart onderdil aksesoris motor mobil',
  daging_ikan: 'butcher fishmonger jagal ayam sapi potong',
  galon_gas: 'air isi ulang depot elpiji refill',
  toko_bunga: 'florist flower shop buket tanaman',
  barbershop: 'haircut hairdresser pangkas cukur potong rambut pria',
  salon: 'hairdresser rambut kecantikan creambath',
  laundry_kiloan: 'laundromat londri cuci setrika binatu',
  laundry_satuan: 'londri dry clean cuci jas karpet',
  bengkel_motor: 'motorcycle mechanic garage servis motor ganti oli tambal ban',
  bengkel_mobil: 'mechanic garage servis mobil tune up tambal ban',
  servis_hp: 'service phone repair handphone laptop komputer elektronik reparasi',
  spa_pijat: 'massage pijet lulur',
  refleksi: 'pijat kaki',
  cuci_kendaraan: 'motorcycle steam cuci motor mobil car wash carwash',
  gym_fitness: 'fitnes gim olahraga',
  studio_yoga_pilates: 'senam zumba dance tari',
  kursus_les: 'bimbel sekolah musik piano gitar bahasa les privat guru ngaji private tutor',
  klinik_gigi: 'dokter gigi dental dentist',
  klinik_dokter: 'praktik dokter kesehatan',
  penjahit: 'jahit konveksi permak tailor sewing alterations',
  pet_shop: 'petshop makanan kucing anjing burung hewan',
  pet_grooming: 'petshop kucing anjing salon hewan',
  penitipan_hewan: 'pet hotel titip penitipan kucing anjing peliharaan',
  reparasi_sepatu: 'sol sepatu cuci sepatu tas',
  mua: 'make up rias pengantin',
  eyelash_alis: 'bulu mata sulam alis',
  studio_foto: 'photographer fotografer fotografi photobox wedding',
};

/**
 * Each run of anything but letters and digits becomes one blank, so " Kopi & Teh-Susu " ends as
 * "kopi teh susu". The `u` flag makes the \p classes work, which keep letters of every script and
 * not just a to z.
 */
export const normalizeSearch = (text: string): string =>
  text
    .toLowerCase()
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim();

/** "kopi" is not for who makes "fotokopi". Chinese has no blanks between its words. */
const begins = (text: string, word: string) =>
  /\p{Script=Han}/u.test(word) ? text.includes(word) : ` ${text}`.includes(` ${word}`);

/**
 * The types whose name or other words hold everything that was typed, those of the group at hand first. Where none does,
 * those that have the most of it: "foto keliling" is nobody's own word for a trade.
 */
export function searchBusinessTypes(
  query: string,
  nameOf: (slug: BusinessTypeSlug) => string,
  first: BusinessGroup,
): BusinessType[] {
  // Splitting an empty text gives one empty word, which `filter(Boolean)` drops. A query of blanks
  // or punctuation therefore has no words and finds nothing.
  const words = normalizeSearch(query).split(' ').filter(Boolean);
  if (words.length === 0) return [];
  const known = BUSINESS_TYPES.map((type) => {
    const name = normalizeSearch(nameOf(type.slug));
    // Name and further words are searched as one text, so a query may take a word from each. Under
    // the name "Salon", "salon creambath" counts 2 for `salon`. A type without further words is
    // found by its name alone.
    const all = `${name} ${TERMS[type.slug] ?? ''}`;
    // Asks for all the words in the name itself. It moves a type up in the list but doesn't decide
    // whether it is found.
    const isNamed = words.every((word) => begins(name, word));
    // The beginning of a word is enough: "cuci mot" counts 2 for `cuci_kendaraan`, by "cuci" and
    // "motor". How often a type holds the same word makes no difference.
    const count = words.filter((word) => begins(all, word)).length;
    // Lower comes first: 0 is the group at hand by name, 1 that group by other words, 2 another
    // group by name, 3 another group by other words. The group thus outweighs the name.
    return { type, count, rank: (type.group === first ? 0 : 2) + (isNamed ? 0 : 1) };
  });
  // Of two typed words, types with both hide those with one; types with one are shown where no
  // type has both.
  const most = Math.max(...known.map(({ count }) => count));
  // Without `count > 0`, a query that matches nowhere would make the highest count 0 and return
  // the whole list.
  const hits = known.filter(({ count }) => count > 0 && count === most);
  // `filter` has made a new array, so sorting it in place leaves `known` alone. The sort is
  // stable: types of equal rank keep their order from `BUSINESS_TYPES`.
  return hits.sort((one, other) => one.rank - other.rank).map(({ type }) => type);
}
