/*
 * Chinese names for the same set of unit pictures, checked against the type of the Indonesian
 * table.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalArt.id';

/**
 * Keys such as mahjong_vip and console_duo keep their underscore; only the text on the right is
 * translated.
 */
export const texts: SameKeys<typeof indonesian> = {
  'rental.art.choose': '图片',
  'rental.art.billiard': '台球',
  'rental.art.snooker': '斯诺克',
  'rental.art.mahjong': '麻将',
  'rental.art.mahjong_vip': '贵宾麻将',
  'rental.art.console': '游戏机',
  'rental.art.console_duo': '双人游戏机',
  'rental.art.karaoke': '卡拉OK',
  'rental.art.futsal': '室内足球',
  'rental.art.meeting': '会议室',
  'rental.art.boardgame': '桌游',
  'rental.art.other': '其他',
};
