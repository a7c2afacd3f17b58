export const texts = {
  'pindahan.pill': 'Nota lama {legacy}',
};
