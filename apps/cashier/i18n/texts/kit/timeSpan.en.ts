/*
 * Words a length of time in English, in hours, minutes or both.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './timeSpan.id';

/**
 * With h 2 and m 5, 'timeSpan.both' reads '2 h 5 min'.
 */
export const texts: SameKeys<typeof indonesian> = {
  'timeSpan.minutes': '{m} min',
  'timeSpan.hours': '{h} h',
  'timeSpan.both': '{h} h {m} min',
};
