/*
 * Chinese wording for counting goods both by pieces and by weight.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './countBoth.id';

/**
 * {label} follows 一 with no space, so it has to read as a counting word there.
 */
export const texts: SameKeys<typeof id> = {
  'countBoth.weight': '重量',
  'countBoth.weighTpl': '请先称重：还不知道一{label}有多重。',
  'countBoth.guessTpl': '约 {weight}',
  'countBoth.keepTpl': '重量仍是 {weight}',
  'countBoth.unweighedTpl': '请先称重，否则不计入：{names}',
  'countBoth.ask': '除了重量，也清点个数吗？',
  'countBoth.open': '开始',
  'countBoth.dismiss': '不再提示',
};
