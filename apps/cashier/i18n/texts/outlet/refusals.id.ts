export const texts = {
  'error.code.moduleOff': 'Fitur ini belum aktif di outlet ini.',
  'error.code.hiburanSettingsChanged': 'Pengaturan pajak hiburan baru saja diubah. Muat ulang dulu.',
};
