/**
 * Indonesian wording for part payments of a debt, and the key set its translations are typed
 * against.
 */
export const texts = {
  'members.part.ofTpl': 'Dari {owed}',
  'members.pay.changedTpl': 'Utangnya baru berubah, sekarang {now}. Tutup, lalu buka lagi.',
  'members.pay.ended': 'Utang ini sudah tidak perlu dibayar. Jangan terima uangnya.',
  'members.part.doneTpl': 'Dari {owed}, sisa {rest}',
};
