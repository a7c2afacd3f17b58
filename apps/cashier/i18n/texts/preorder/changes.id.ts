/**
 * Indonesian texts for changing the ready date or size of a preorder, with separate results for a
 * balance left and for money going back.
 */
export const texts = {
  'preorderDate.title': 'Ganti tanggal siap',
  'preorderDate.save': 'Siap {day}',
  'preorderDate.done': '{nota} siap {day}',
  'preorderSwap.title': 'Ganti ukuran',
  'preorderSwap.pick': 'Pilih ukurannya',
  'preorderSwap.go': 'Ganti ke {size}',
  'preorderSwap.now': 'Dipesan',
  'preorderSwap.there': 'Ada {n}',
  'preorderSwap.none': 'Harus dipesan',
  'preorderSwap.done': '{nota} diganti ke {size}, sisa {amount}',
  'preorderSwap.back': '{nota} diganti ke {size}. {amount} kembali ke pelanggan.',
};
