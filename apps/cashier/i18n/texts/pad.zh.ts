/*
 * Labels the PIN pad's clear and delete keys in Chinese.
 */
import type { SameKeys } from '../dictionaries';
import type { texts as id } from './pad.id';

export const texts: SameKeys<typeof id> = {
  'pin.clear': '清除',
  'pin.backspace': '删除一位',
};
