/**
 * Indonesian messages for refused spending and cash entries. The minimum of 3 letters is written
 * into the reasonMissing text, not filled in.
 */
export const texts = {
  'error.code.purposeMismatch': 'Itu tidak cocok dengan arah uangnya. Pilih yang lain.',
  'error.code.personMissing': 'Pilih atau tulis dulu siapa orangnya.',
  'error.code.supplierBillUnknown': 'Tagihan itu sudah tidak ada. Pilih yang lain.',
  'error.code.reasonMissing': 'Tulis alasannya dulu, minimal 3 huruf.',
  'error.code.expenseAlreadyVoided': 'Biaya ini sudah dibatalkan.',
};
