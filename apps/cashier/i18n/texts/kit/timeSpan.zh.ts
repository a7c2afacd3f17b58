/*
 * Words a length of time in Chinese, in hours, minutes or both.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './timeSpan.id';

/**
 * {h} and {m} keep their Latin names, since values are matched by them.
 */
export const texts: SameKeys<typeof indonesian> = {
  'timeSpan.minutes': '{m} 分钟',
  'timeSpan.hours': '{h} 小时',
  'timeSpan.both': '{h} 小时 {m} 分钟',
};
