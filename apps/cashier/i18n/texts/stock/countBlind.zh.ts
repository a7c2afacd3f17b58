/*
 * Chinese wording for blind stock counts, typed from the Indonesian table.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './countBlind.id';

/**
 * The label explains 盲盘 in brackets, since the term alone is terse.
 */
export const texts: SameKeys<typeof id> = {
  'countBlind.title': '库存盘点',
  'countBlind.label': '盲盘（不显示账面数量）',
  'countBlind.desc': '盘点时只看到自己清点的数量，差异在核对时才显示。',
  'countBlind.guess': '估算重量',
  'countBlind.keep': '重量不变',
};
