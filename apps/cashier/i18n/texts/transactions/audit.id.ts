export const texts = {
  'audit.unproven': 'Diputuskan di kasir tanpa koneksi. Siapa orangnya tidak terbukti.',
  'txdetail.audit.event.price_below_menu': 'Dijual di bawah harga menu',
  'txdetail.audit.event.payment_method_off': 'Dibayar dengan metode yang tidak aktif',
  'txdetail.audit.event.debt_above_sale': 'Bon lebih besar dari penjualannya',
  'txdetail.audit.event.debt_of_nobody': 'Bon tanpa nama pelanggan',
  'txdetail.audit.event.pay_out': 'Uang keluar dari laci',
  'txdetail.audit.event.shift_close_with_variance': 'Shift ditutup dengan selisih',
};
