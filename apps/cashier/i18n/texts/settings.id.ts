/**
 * Indonesian save states for settings, keeping "waiting for internet" apart from "not saved".
 */
export const texts = {
  'settings.save.saving': 'Menyimpan',
  'settings.status.saved': 'Tersimpan',
  'settings.status.queued': 'Menunggu internet',
  'settings.status.failed': 'Belum tersimpan',
};
