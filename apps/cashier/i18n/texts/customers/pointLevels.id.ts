/**
 * Indonesian wording for point levels, and the source of the keys for the English and Chinese
 * tables. removeBody makes a promise to the user: earned points stay, and the lower level counts
 * from the next purchase, so the text must change if that rule does.
 */
export const texts = {
  'pointLevels.title': 'Tingkat poin',
  'pointLevels.desc': 'Yang banyak belanja dapat poin lebih cepat',
  'pointLevels.rowTpl': 'Sudah belanja {amount} · poin {times}×',
  'pointLevels.fromStartTpl': 'Sejak belanja pertama · poin {times}×',
  'pointLevels.add': 'Tambah tingkat',
  'pointLevels.name': 'Nama tingkat',
  'pointLevels.nameHint': 'Misalnya Emas',
  'pointLevels.threshold': 'Sudah belanja',
  'pointLevels.times': 'Poin dikali',
  'pointLevels.remove': 'Hapus tingkat',
  'pointLevels.removeTpl': 'Hapus tingkat {name}?',
  'pointLevels.removeBody':
    'Poin yang sudah didapat tetap ada. Mulai belanja berikutnya, membernya ikut tingkat di bawahnya.',
  'pointLevels.nameMissing': 'Isi nama tingkatnya dulu',
  'member.loyaltyTier.line': 'Tingkat {tier}: poin {times}×',
  'error.code.loyaltyTierTaken': 'Sudah ada tingkat yang mulai dari jumlah belanja itu',
};
