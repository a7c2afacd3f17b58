export const texts = {
  'members.part.ofTpl': 'Dari {owed}',
  'members.pay.changedTpl': 'Utangnya baru berubah, sekarang {now}. Tutup, lalu buka lagi.',
  'members.part.doneTpl': 'Dari {owed}, sisa {rest}',
};
