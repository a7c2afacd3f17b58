/**
 * Indonesian texts for pairing a till with an outlet. A new till has to reach the server once
 * before it can work offline, which offlineRequired explains. Its "auto" line says that pairing
 * goes on by itself once connected, so "cta" is an extra way to try, not a necessary step.
 */
export const texts = {
  'pairing.revoked.title': 'Perangkat ini sudah dilepas',
  'pairing.revoked.body':
    'Pemilik melepas perangkat ini dari outlet. Untuk memakainya lagi, masuk dengan akun usaha.',
  'pairing.noOutlet.title': 'Belum ada outlet',
  'pairing.noOutlet.body': 'Buat outlet dulu di web, lalu coba lagi.',
  'pairing.outletNotAccessible.title': 'Outlet ini tidak bisa dibuka',
  'pairing.outletNotAccessible.body': 'Akun ini tidak punya akses ke outletnya. Minta akses ke pemilik.',
  'pairing.offlineRequired.title': 'Sambungkan sekali dulu',
  'pairing.offlineRequired.body':
    'Kasir baru perlu terhubung ke server sekali. Setelah itu bisa dipakai offline.',
  'pairing.offlineRequired.cta': 'Coba lagi',
  'pairing.offlineRequired.checking': 'Memeriksa…',
  'pairing.offlineRequired.auto': 'Otomatis lanjut begitu tersambung.',
  'pairing.rejected.title': 'Kasir belum bisa dihubungkan',
  'pairing.rejected.bodyTpl':
    'Server menolak dengan kode {code}. Coba lagi, atau beri tahu kode ini ke yang mengurus server.',
  'pairing.signOut': 'Keluar',
};
