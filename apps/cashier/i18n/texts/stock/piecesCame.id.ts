/**
 * Indonesian wording for receiving goods by pieces and weight. When the books show a weight but no
 * pieces, it asks whether old stock remains and, if so, how many pieces.
 */
export const texts = {
  'pieces.weight': 'Beratnya',
  'pieces.priceTotal': 'Harga semuanya',
  'pieces.perTpl': 'per {unit}',
  'pieces.oddTpl': '{one}/{label}, biasanya {usual}. Cek lagi angkanya.',
  'pieces.oldTpl': 'Tercatat sisa {weight} tanpa {label}. Masih ada yang lama?',
  'pieces.oldHowTpl': 'Ada berapa {label} yang lama?',
  'pieces.oldLeftTpl': '{n} {label} lama',
  'pieces.oldNone': 'Sudah habis',
  'pieces.oldSome': 'Masih ada',
  'receive.lack.weight': 'Timbang dulu, lalu isi beratnya',
  'receive.lack.pieces': 'Harganya per potong: isi jumlahnya',
};
