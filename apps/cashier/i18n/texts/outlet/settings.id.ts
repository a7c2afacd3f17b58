/**
 * Supplies the Indonesian words for saving, leaving and locking a settings page, and the type that
 * the translations refer to. Queued is worded as waiting for the internet, apart from failed, so
 * that a delay doesn't read as a loss.
 */
export const texts = {
  'settings.save.saving': 'Menyimpan',
  'settings.status.saved': 'Tersimpan',
  'settings.status.queued': 'Menunggu internet',
  'settings.status.failed': 'Belum tersimpan',
  'settings.title': 'Pengaturan',
  'settings.unsaved.titleTpl': 'Simpan perubahan {section}?',
  'settings.unsaved.body': 'Perubahan di halaman ini belum disimpan.',
  'settings.unsaved.discard': 'Buang',
  'settings.unsaved.save': 'Simpan',
  'settings.lock.right': 'Hanya bisa dilihat. Minta pemilik atau manajer untuk mengubahnya.',
  'settings.scope.outletTpl': 'Semua kasir di {outlet}',
  'settings.scope.device': 'Hanya perangkat ini',
};
