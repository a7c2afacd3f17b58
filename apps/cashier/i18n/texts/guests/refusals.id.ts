/**
 * Indonesian reasons for refusing a web request, and the keys the translations follow.
 */
export const texts = {
  'error.code.siteRequestTaken': 'Permintaan ini sudah dijawab dari perangkat lain.',
  'error.code.siteRequestExpired': 'Permintaan ini sudah kedaluwarsa.',
  'error.code.siteRequestOnlineOnly': 'Permintaan dari web hanya bisa diterima saat online.',
};
