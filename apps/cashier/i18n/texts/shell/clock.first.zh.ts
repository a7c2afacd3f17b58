/*
 * Chinese clock warnings.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './clock.first.id';

/**
 * {by} takes a whole duration with its unit, such as "5 分钟".
 */
export const texts: SameKeys<typeof id> = {
  'clock.fastTpl': '本设备的时钟快了 {by}，请在日期和时间设置中校准。',
  'clock.slowTpl': '本设备的时钟慢了 {by}，请在日期和时间设置中校准。',
  'clock.minutesTpl': '{n} 分钟',
  'clock.hoursTpl': '{n} 小时',
  'clock.daysTpl': '{n} 天',
};
