/*
 * Writes one line about the booking that comes next on a unit, or nothing if there is none. Guests
 * already `seated` get the wording for waiting, others the one for a clash.
 */
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtWall } from '../../kit/format/clock';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { bookingAhead } from '../session/bookingAhead';
import type { UnitPageProps } from './pages/unitContext';

/** Who has booked the unit after those who play there, or waits for it already. */
export function NextBooking({
  outletId,
  tableId,
  code,
  session,
}: Pick<UnitPageProps, 'outletId' | 'tableId' | 'code' | 'session'>) {
  const t = useT();
  const locale = useLocale();
  const { tonesGold } = useThemeOnly();
  const next = bookingAhead(outletId, tableId);
  if (!next) return null;
  // `next.at` is in seconds and the formatter takes milliseconds, so 90 becomes 90000. The offset
  // comes from the running session's snapshot.
  const time = fmtWall(next.at * 1000, session.record.snapshot.utcOffsetMin, locale);
  return (
    <Text style={{ fontSize: 13, lineHeight: 18, fontWeight: '500', color: tonesGold.fg }}>
      {t(next.seated ? 'rental.booking.waitingTpl' : 'rental.do.time.clashTitleTpl', {
        name: next.name,
        code,
        time,
      })}
    </Text>
  );
}
