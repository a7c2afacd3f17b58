export const texts = {
  'rental.unit.broken': 'Sedang rusak',
  'rental.unit.broken.sub': 'Langsung berlaku: kasir tidak bisa memulainya.',
  'rental.unit.broken.reason': 'Apa yang rusak? (boleh kosong)',
  'rental.cfg.cat.add': 'Jenis sewa baru',
  'rental.cfg.cat.addSub': 'Aturan dan harganya diisi dulu dengan yang biasa dipakai.',
  'rental.cfg.cat.name': 'Nama jenis sewa',
  'rental.cfg.cat.nameTaken': 'Sudah ada jenis sewa dengan nama ini.',
  'rental.cfg.cat.rename': 'Ubah {name}',
  'rental.cfg.cat.end': 'Hapus jenis ini',
  'rental.cfg.cat.inUse': 'Belum bisa dihapus, masih disewakan: {names}',
} as const;
