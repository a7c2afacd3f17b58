/** What a shop's customers call the things they leave there. */
export type TitipanGoods = 'cucian' | 'servis' | 'pesanan' | 'titipan';

export function titipanGoodsWord(businessType: string | null): TitipanGoods {
  const type = businessType ?? '';
  if (type.startsWith('laundry')) return 'cucian';
  if (type.startsWith('bengkel') || type.startsWith('servis')) return 'servis';
  return type === 'penjahit' ? 'pesanan' : 'titipan';
}
