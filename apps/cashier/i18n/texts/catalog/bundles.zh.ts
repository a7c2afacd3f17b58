/*
 * Chinese texts for sets that lack items, are full or can't be sold.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './bundles.id';

/**
 * {why} needs its own closing punctuation.
 */
export const texts: SameKeys<typeof id> = {
  'bundles.empty': '还没有内容',
  'bundles.shortTpl': '{name}还差{n}项',
  'bundles.cantSellTpl': '{name}暂时不能销售。{why}',
  'bundlePicker.fullTpl': '已选{n}项，请先取消一项',
  'bundlePicker.wishesTpl': '{name}：{about}',
};
