/*
 * Warns in Chinese about bills that have stayed open for long.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './billAge.id';

/**
 * Here {n} opens the sentence; placeholders are found by name, not position.
 */
export const texts: SameKeys<typeof indonesian> = {
  'billAge.staleTpl': '已开单 {age}',
  'billAge.abandonedTpl': '已开单 {age}，忘记结账了？',
  'billAge.attentionTpl': '{n} 张账单开单超过 3 小时',
};
