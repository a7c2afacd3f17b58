/**
 * Indonesian texts for area order and the tables panel, and the type source for the other
 * languages.
 */
export const texts = {
  'areaOrder.title': 'Urutan area',
  'areaOrder.upTpl': 'Naikkan {area}',
  'areaOrder.downTpl': 'Turunkan {area}',
  'sync.kind.areaOrder': 'Urutan area',
  'tablesPanel.title': 'Meja',
  'tablesPanel.desc':
    'Ketuk meja untuk mengubah atau menghapusnya. Area tampil di semua kasir dalam urutan ini.',
};
