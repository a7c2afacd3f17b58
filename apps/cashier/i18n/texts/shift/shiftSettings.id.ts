/**
 * Indonesian wording for the shift and cash drawer settings: counting the money at close or
 * handover, hiding the expected amount from the cashier, manager PINs, automatic closing and cash
 * taken out. Several labels come with a Desc text that tells what happens with the option on or
 * off, so the two must be reworded together. The Chinese table takes its type from this object, so
 * a key renamed here has to be renamed there too. {time} is a slot to be filled in and must keep
 * its spelling.
 */
export const texts = {
  'shiftSettings.panel': 'Shift & laci',
  'shiftSettings.count': 'Hitung uang di laci',
  'shiftSettings.countDesc': 'Saat shift ditutup atau diserahkan',
  'shiftSettings.blind': 'Kasir menghitung tanpa melihat angka',
  'shiftSettings.blindDesc':
    'Jumlah yang seharusnya baru muncul setelah uang dihitung. Manajer tetap melihatnya.',
  'shiftSettings.manager': 'Selisih besar perlu PIN manajer',
  'shiftSettings.managerDesc': 'Tanpa ini, shift bisa ditutup dengan selisih berapa pun.',
  'shiftSettings.limit': 'Mulai dari selisih',
  'shiftSettings.limitZero': 'Setiap selisih perlu PIN manajer.',
  'shiftSettings.forgotten': 'Shift yang lupa ditutup',
  'shiftSettings.closesAtTpl': 'Ditutup otomatis pukul {time}',
  'shiftSettings.closesAtDesc':
    'Uang di laci belum dihitung, dan bon yang belum dibayar ikut ke shift berikutnya.',
  'shiftSettings.staysOpen': 'Tetap terbuka sampai ditutup kasir',
  'shiftSettings.staysOpenDesc': 'Isi jam tutup outlet supaya ditutup otomatis.',
  'shiftSettings.cashOutDesc': 'Uang yang diambil kasir untuk belanja dan setoran',
  'shiftSettings.purpose': 'Wajib pilih untuk apa',
  'shiftSettings.purposeDesc': 'Tanpa ini, yang belum jelas ditanyakan belakangan.',
  'shiftSettings.petty': 'Belanja kecil tanpa PIN manajer',
  'shiftSettings.pettyDesc': 'Kasir mencatat jenis biayanya sendiri. Yang lebih besar tetap perlu PIN.',
  'shiftSettings.pettyLimit': 'Di bawah',
};
