export const texts = {
  'stock.refusal.fillCta': 'Isi stok',
  'stock.refusal.askToFill': 'minta manajer mengisi stoknya',
};
