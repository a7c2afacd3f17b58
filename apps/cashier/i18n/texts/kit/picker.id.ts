/**
 * Indonesian wording for missing camera or photo access, and its way out.
 */
export const texts = {
  'picker.cameraDenied.title': 'Kamera belum diizinkan',
  'picker.storageDenied.title': 'Foto belum diizinkan',
  'picker.openSettings': 'Buka pengaturan',
};
