/*
 * English names for the pictures that a rental unit can be given, with the label of the chooser
 * and a last entry for whatever fits no other picture.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalArt.id';

export const texts: SameKeys<typeof indonesian> = {
  'rental.art.choose': 'Picture',
  'rental.art.billiard': 'Billiards',
  'rental.art.snooker': 'Snooker',
  'rental.art.mahjong': 'Mahjong',
  'rental.art.mahjong_vip': 'Mahjong VIP',
  'rental.art.console': 'Game console',
  'rental.art.console_duo': 'Console for two',
  'rental.art.karaoke': 'Karaoke',
  'rental.art.futsal': 'Futsal',
  'rental.art.meeting': 'Meeting room',
  'rental.art.boardgame': 'Board games',
  'rental.art.other': 'Something else',
};
