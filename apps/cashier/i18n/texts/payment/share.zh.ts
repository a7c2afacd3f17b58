/*
 * Chinese texts for sharing a summary, with full-width punctuation in the headline.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './share.id';

/**
 * 现金 joins {variance} without a space, as in 现金少 5,000.
 */
export const texts: SameKeys<typeof id> = {
  'share.button': '分享',
  'share.done': '已分享。',
  'share.failed': '此设备暂时无法分享。',
  'share.zHeadline': '{outlet}，{date}：{total}',
  'share.zVariance': '现金{variance}',
  'share.variance.even': '相符',
  'share.variance.short': '少 {amount}',
  'share.variance.over': '多 {amount}',
};
