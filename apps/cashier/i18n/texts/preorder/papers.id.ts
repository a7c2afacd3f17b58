export const texts = {
  'preorderNota.ordered': 'Dipesan',
  'preorderNota.mates': 'Bersama',
  'preorderNota.print': 'Cetak nota',
};
