/*
 * English warnings that the device's clock is fast or slow.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './clock.first.id';

/**
 * {n:minute|minutes} holds the singular, then the plural: "1 minute", "5 minutes".
 */
export const texts: SameKeys<typeof id> = {
  'clock.fastTpl': 'This device’s clock is {by} fast. Set it right in its date and time settings.',
  'clock.slowTpl': 'This device’s clock is {by} slow. Set it right in its date and time settings.',
  'clock.minutesTpl': '{n} {n:minute|minutes}',
  'clock.hoursTpl': '{n} {n:hour|hours}',
  'clock.daysTpl': '{n} {n:day|days}',
};
