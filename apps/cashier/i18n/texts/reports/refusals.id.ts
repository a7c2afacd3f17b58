export const texts = {
  'error.code.windowTooLarge': 'Rentang tanggalnya terlalu panjang. Pilih yang lebih pendek.',
};
