/**
 * Indonesian names for the pictures of rental units. The part after the last dot tells the
 * pictures apart, so it must stay the same in each language.
 */
export const texts = {
  'rental.art.choose': 'Gambar',
  'rental.art.billiard': 'Biliar',
  'rental.art.snooker': 'Snooker',
  'rental.art.mahjong': 'Mahjong',
  'rental.art.mahjong_vip': 'Mahjong VIP',
  'rental.art.console': 'Konsol',
  'rental.art.console_duo': 'Konsol berdua',
  'rental.art.karaoke': 'Karaoke',
  'rental.art.futsal': 'Futsal',
  'rental.art.meeting': 'Ruang rapat',
  'rental.art.boardgame': 'Permainan papan',
  'rental.art.other': 'Lainnya',
} as const;
