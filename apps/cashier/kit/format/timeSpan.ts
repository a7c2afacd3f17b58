/*
 * Words a duration in hours and minutes.
 */
import type { Translate } from '../../i18n/translate';

/** "45 menit", "2 jam", "1 jam 30 menit". */
export function timeSpan(minutes: number, t: Translate): string {
  // 90 gives 1 and 30, so both are named.
  const [h, m] = [Math.floor(minutes / 60), minutes % 60];
  return t(h === 0 ? 'timeSpan.minutes' : m === 0 ? 'timeSpan.hours' : 'timeSpan.both', { h, m });
}
