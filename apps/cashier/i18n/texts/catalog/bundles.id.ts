/**
 * Indonesian texts about incomplete, full or unsellable sets, with {n} as a count.
 */
export const texts = {
  'bundles.empty': 'Belum ada isi',
  'bundles.shortTpl': '{name} kurang {n}',
  'bundles.cantSellTpl': '{name} belum bisa dijual. {why}',
  'bundlePicker.fullTpl': 'Sudah {n}. Lepas satu dulu',
  'bundlePicker.wishesTpl': '{name}: {about}',
};
