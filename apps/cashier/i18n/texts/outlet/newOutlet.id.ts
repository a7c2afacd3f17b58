/**
 * Words in Indonesian how an outlet is added and taken into use, and is the key type for the other
 * two languages. The quoted “Ganti outlet” and the path in otherType repeat labels from other
 * screens, so they must change along with those.
 */
export const texts = {
  'newOutlet.open': 'Tambah outlet',
  'newOutlet.hint': 'Menu, pajak, cara bayar, dan aturannya sama. Stok mulai dari nol.',
  'newOutlet.servicesApart':
    'Laundry, salon, dan jasa lain didaftarkan sebagai usaha baru, dengan nomor HP atau email lain.',
  'newOutlet.othersApart':
    'Kafe, toko, dan tempat sewa didaftarkan sebagai usaha baru, dengan nomor HP atau email lain.',
  'newOutlet.who': 'Siapa yang juga boleh kerja di sana?',
  'newOutlet.submit': 'Buka outlet',
  'newOutlet.openedTpl': '{name} siap dipakai',
  'newOutlet.howTpl':
    'Di tablet yang akan dipakai di sana, buka profil Anda, lalu “Ganti outlet”, dan pilih {name}.',
  'newOutlet.otherType':
    'Kalau jenis usahanya lain, ganti di tablet itu sebelum penjualan pertama: Pengaturan › Lengkapi usaha › Jenis usaha.',
};
