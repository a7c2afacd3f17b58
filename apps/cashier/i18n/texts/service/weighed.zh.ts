/*
 * Chinese weighing texts, typed from the Indonesian keys.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './weighed.id';

/**
 * leastTpl names the weight charged, which can differ from the weight typed.
 */
export const texts: SameKeys<typeof id> = {
  'weighed.kgTpl': '{kg} 公斤',
  'weighed.bagsTpl': '{n} 袋：{parts} = {kg} 公斤',
  'weighed.leastTpl': '按 {kg} 公斤计',
  'weighed.first': '称重后输入重量。',
  'weighed.nextBag': '再来一袋',
  'weighed.removeBagTpl': '移除 {kg} 公斤的袋子',
};
