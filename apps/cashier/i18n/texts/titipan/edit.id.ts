/**
 * Indonesian wording for changing a drop-off order, and the source of the key type the English and
 * Chinese tables use. Renaming a key here therefore changes the type those two are declared with.
 * The constant has no annotation, so its values are typed as plain strings, and a renamed
 * placeholder such as {nota} would pass the type check unnoticed.
 */
export const texts = {
  'titipanEdit.title': 'Ubah pesanan',
  'titipanEdit.search': 'Cari layanan',
  'titipanEdit.add': 'Tambah',
  'titipanEdit.empty': 'Sisakan satu layanan',
  'titipanEdit.removeTpl': 'Hapus {name}',
  'titipanEdit.backTpl': 'Kembalikan {name}',
  'titipanEdit.why': 'Alasannya',
  'titipanEdit.reason.weight': 'Timbang ulang',
  'titipanEdit.reason.more': 'Barang tambahan',
  'titipanEdit.reason.mistake': 'Salah catat',
  'titipanEdit.reason.wish': 'Permintaan pelanggan',
  'titipanEdit.saved': '{nota} diubah. Sisa {amount}.',
  'titipanEdit.savedPaid': '{nota} diubah, sudah lunas.',
  'titipanEdit.savedOver':
    '{nota} diubah. Lebih bayar {amount}, kembalikan saat diambil. Uangnya salah catat? Buka menu pesanan, “Ubah pembayaran”.',
  'titipanEdit.ownPlaceholder': 'Misalnya solder jalur',
  'titipanEdit.asksAnew':
    'Estimasi {amount} belum dijawab, dan tidak berlaku lagi dengan harga ini. Setelah disimpan, tanyakan harga barunya.',
  'titipanEdit.tooEarly': 'Pekerjaan tambahannya baru selesai {when}.',
  'titipanEdit.paidAheadTpl':
    '{name} sudah dibayar di muka. Untuk memakai sesinya, hapus di sini dan buat titipan baru di Kasir.',
  'titipanWho.title': 'Nama dan nomor HP',
  'titipanWho.done': '{nota} sudah diperbarui.',
};
