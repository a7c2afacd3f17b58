/*
 * Puts the source of a suggestion into a short translated phrase. One from history is dated in
 * business days of the outlet, so a shift past midnight can still count as the same day.
 */
import { businessToday, daysBetween, outletClock } from '@meradin/domain/schedule/businessDay';
import { clockNow } from '../../../api/http/serverClock';
import { getOutlet, outletUtcOffsetMin } from '../../../api/outlet/outlets';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { outletDayTime } from '../../../kit/format/days';
import type { Suggestion } from './suggest';

/** Says in a few words why a purpose is suggested. */
export function useWhy(outletId: string): (suggestion: Suggestion) => string {
  const t = useT();
  const locale = useLocale();
  return ({ source, at, word = '' }) => {
    if (source === 'word') return t('pg.kat.why.wordTpl', { word });
    if (source === 'reason') return t('pg.kat.why.usual');
    if (source === 'session' || !at) return t('pg.kat.why.before');
    const clock = outletClock(getOutlet(outletId));
    // One is taken off so that today comes to 0 and yesterday to 1, as the checks below expect.
    const ago = daysBetween(businessToday(Date.parse(at), clock), businessToday(clockNow(), clock)) - 1;
    if (ago <= 0) return t('pg.kat.why.before');
    if (ago === 1) return t('pg.kat.why.yesterday');
    // Only the first two words of the formatted text are used; the rest is dropped.
    const [day, month] = outletDayTime(at, outletUtcOffsetMin(outletId), locale).split(' ');
    return t('pg.kat.why.dayTpl', { day: `${day} ${month}` });
  };
}
