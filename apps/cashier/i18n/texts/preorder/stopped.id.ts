export const texts = {
  'preorderStopped.title': 'Pre-order {name} belum tercatat',
  'preorderStopped.money':
    'Yang dibawa pulang sudah tercatat. Untuk pre-order ini belum ada uang yang diterima.',
  'preorderStopped.again': 'Coba lagi',
  'preorderStopped.leave': 'Tidak jadi',
  'preorderStopped.done': 'Pre-order {name} sudah tercatat. DP-nya dibayar dari daftar pre-order.',
};
