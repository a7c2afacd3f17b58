/**
 * Reference wording for pairing a kitchen display. The ends of the refusal keys are reason codes,
 * so they stay untranslated. The stated length of 6 is plain text and does not follow a change in
 * the code's format.
 */
export const texts = {
  'kitchenMode.pair.title': 'Layar dapur',
  'kitchenMode.pair.lead': 'Kodenya ada di kasir: Pengaturan, Layar dapur.',
  'kitchenMode.pair.code': 'Kode 6 huruf atau angka',
  'kitchenMode.pair.submit': 'Sambungkan',
  'kitchenMode.open': 'Jadikan layar dapur',
  'kitchenMode.refusal.kitchen_mode_outbox_pending':
    'Masih ada penjualan yang belum terkirim dari perangkat ini. Sambungkan internet dulu.',
  'kitchenMode.refusal.not_found': 'Kodenya salah atau sudah lewat. Minta kode baru.',
  'kitchenMode.refusal.rate_limited': 'Terlalu sering dicoba. Tunggu sebentar.',
  'kitchenMode.refusal.network': 'Server tidak menjawab. Coba lagi.',
  'kitchenMode.refusal.not_kds': 'Kode ini bukan untuk layar dapur.',
  'kitchenMode.refusal.kds_disabled': 'Outlet ini tidak memakai layar dapur.',
};
