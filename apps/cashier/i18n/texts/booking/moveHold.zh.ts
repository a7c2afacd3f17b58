/*
 * Chinese texts for the dialog that moves a reservation and holds the new place.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './moveHold.id';

/**
 * {name} and {time} stand side by side, separated by a space.
 */
export const texts: SameKeys<typeof indonesian> = {
  'reservasi.moveHoldTitle': '移到 {code}',
  'reservasi.moveHoldBody': '{name} {time} 到店，使用 {code}。',
  'reservasi.holdLabel': '保留多久？',
  'reservasi.holdHours': '{n} 小时',
  'reservasi.moveHoldConfirm': '保留 {code}',
};
