/**
 * Indonesian notes on reach; as const makes the values readonly literals, yet translations may
 * still differ in wording.
 */
export const texts = {
  'reach.noCode': 'HP tamu belum bisa membuka kodenya: server perlu domain.',
  'reach.inWifi': 'Bisa dibuka selama HP tamu memakai Wi-Fi toko',
  'reach.onlyInShop': 'Dari luar toko alamat ini belum bisa dibuka: server perlu domain.',
} as const;
