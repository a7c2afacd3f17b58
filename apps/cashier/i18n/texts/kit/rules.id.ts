export const texts = {
  'rules.loadFailed': 'Pengaturannya belum bisa dibaca.',
  'rules.search': 'Cari',
};
