/**
 * Gives the Indonesian texts for restoring or deleting ways to pay, and the type for the
 * translations. Deleting stops future use, while sales already paid that way stay on record. At
 * least one way must stay on.
 */
export const texts = {
  'settings.payments.othersTpl': 'Cara lain ({n})',
  'settings.payments.restore': 'Kembalikan ke awal',
  'settings.payments.restoreTitle': 'Kembalikan cara bayar ke awal?',
  'settings.payments.restoreBody':
    'Yang menyala dan urutannya kembali seperti outlet baru. Nama yang Anda tulis, saldo member, dan cara bayar sendiri tetap ada.',
  'settings.payments.custom.moneyVia': 'Uangnya masuk lewat',
  'settings.payments.custom.deleteBody':
    'Kasir tidak bisa memakainya lagi. Penjualan yang sudah dibayar dengan ini tetap tercatat.',
  'error.code.paymentMethodsEmpty': 'Setidaknya satu cara bayar harus menyala. Nyalakan yang lain dulu.',
  'error.code.customMethodNameTaken': 'Sudah ada cara bayar dengan nama ini.',
};
