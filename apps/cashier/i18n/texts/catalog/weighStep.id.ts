export const texts = {
  'weighStep.title': 'Timbang mulai dari',
  'weighStep.hint': 'Angka pertama saat kasir menimbang. Kosongkan untuk yang biasa.',
  'weighStep.usual': 'Seperti biasa',
};
