/**
 * Indonesian wording for goods that are counted as well as weighed. {label} stands for the
 * counting word in askTpl and nominalTpl, so its spelling has to survive any rewording.
 */
export const texts = {
  'pieces.on': 'Hitung jumlahnya juga',
  'pieces.onHint': 'Untuk ayam, ikan, atau melon. Stok menunjukkan “3 ekor · 4,2 kg”.',
  'pieces.askTpl': 'Tanya berapa {label} saat dijual',
  'pieces.askHint': 'Kalau mati, jumlahnya diperkirakan dari beratnya.',
  'pieces.word': 'Dihitung per',
  'pieces.nominalTpl': 'Berat satu {label}',
  'pieces.nominalHint': 'Untuk perkiraan selama stoknya kosong. Setelah itu ikut berat yang ada.',
  'pieces.nominalNone': 'Kosongkan',
  'pieces.lowIn': 'Ingatkan stok menipis menurut',
};
