/**
 * Sends a package refund to the customer's package page, in Indonesian.
 */
export const texts = {
  'error.code.paketRefundUseLotAction': 'Kembalikan paket ini dari halaman paket pelanggan.',
};
