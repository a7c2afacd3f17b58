/*
 * Sums up how things stand now: open drawers, the number and age of open bills, orders by channel,
 * the time until ready, and when the business day ends. Each part but the last is left out when it
 * has nothing to tell. Ages and the time left are counted from the `now` that is passed in, so
 * they move on with the caller's clock.
 */
import { addDays, businessDayStart, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { DashboardAttention } from '@meradin/wire/reports/dashboard';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../i18n/I18nProvider';
import { fmtWall } from '../kit/format/clock';
import { elapsedMins, elapsedShort } from '../kit/format/orderAge';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { OpenDrawers } from './OpenDrawers';

/** How the outlets stand when nothing is wrong: drawers, guests who are still here, and the end of the day. */
export function Situation(props: { attention: DashboardAttention; outlet: Outlet | undefined; now: number }) {
  const { attention, outlet, now } = props;
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  // Read as the oldest, so the bills have to come oldest first. With no bills it is undefined and
  // the line is left out.
  const [oldest] = attention.open_bills;
  // Copies on the device may be older than the field.
  const drawers = attention.open_drawers ?? [];
  // A single channel would only repeat the total, so the line needs at least two.
  const channels = attention.running?.by_channel ?? [];
  // Rounded to whole minutes: 90 seconds give 2, while 29 give 0 and hide the line, as does a
  // missing value.
  const readyMinutes = Math.round((attention.running?.ready_seconds ?? 0) / 60);
  const clock = outletClock(outlet);
  // The day ends where the next business day starts, by the outlet's clock. The time left is
  // rounded up, so 30 seconds before the end it still counts 1 minute and not 0.
  const end = businessDayStart(addDays(businessToday(now, clock), 1), clock).getTime();
  const line = [styles.line, { color: theme.textSub }];
  return (
    <View style={styles.all}>
      {drawers.length > 0 && <OpenDrawers drawers={drawers} />}
      <View style={styles.lines}>
        {oldest && (
          <Text testID="dasbor-live" style={line}>
            {t('dasbor.liveOrders.activeTpl', {
              count: attention.open_bills.length,
              time: elapsedShort(elapsedMins(oldest, now), t),
            })}
          </Text>
        )}
        {channels.length > 1 && (
          <Text testID="dasbor-channels" style={line}>
            {channels
              .map(({ fulfillment_type: type, count }) => `${t(`fulfillment.${type}`)} ${count}`)
              .join(' · ')}
          </Text>
        )}
        {readyMinutes > 0 && (
          <Text testID="dasbor-ready" style={line}>
            {t('dasbor.readyTpl', { time: elapsedShort(readyMinutes, t) })}
          </Text>
        )}
        <Text style={line}>
          {t('dasbor.dayEndsTpl', {
            time: fmtWall(end, clock.utcOffsetMin, locale),
            left: elapsedShort(Math.ceil((end - now) / 60_000), t),
          })}
        </Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  all: { gap: 20 },
  lines: { gap: 6 },
  line: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
});
