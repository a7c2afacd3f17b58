import { addDays } from '@meradin/domain/schedule/businessDay';
import type { BookingHourRow, BookingHours } from '@meradin/wire/booking/bookingSettings';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { putBookingHours } from '../../api/booking/bookingSettings';
import { fetchWhoCountsOnIt } from '../../api/outlet/openInModule';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { useNarrowSettings } from '../../kit/settings/narrowSettings';
import { PadField } from '../../kit/settings/PadField';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { trackSave } from '../../kit/settings/saveStatus';
import { ToggleSwitch } from '../../kit/settings/ToggleSwitch';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { createTurns } from '../../platform/createTurns';
import { translateBookingError } from '../bookingError';
import { isDayValid, isShorter, minuteOfPad, padOfMinute, weekHours } from './weekHours';

const A_MONDAY = '2024-01-01';

/** When customers can book, day by day. Each is kept as soon as it makes sense. */
export function HoursCard(props: { outletId: string; hours: BookingHours }) {
  const t = useT();
  const toast = useToast();
  const [saved, setSaved] = useState(props.hours);
  const [week, setWeek] = useState(() => weekHours(props.hours));
  const kept = useRef(saved);
  kept.current = saved;
  const [inTurn] = useState(createTurns);
  const change = (day: BookingHourRow) => {
    const next = week.map((other) => (other.weekday === day.weekday ? day : other));
    setWeek(next);
    // What doesn't make sense yet keeps no other day from being saved.
    if (!isDayValid(day)) return;
    const before = weekHours(kept.current);
    const sound = next.map((each, at) => (isDayValid(each) ? each : before[at]!));
    trackSave(inTurn(() => putBookingHours(props.outletId, sound))).then(
      ({ hours }) => {
        setSaved(hours);
        if (isShorter(day, before)) void tellWhoIsBooked(day);
      },
      (error) => {
        setWeek(weekHours(kept.current));
        toast.show(translateBookingError(error, t), { tone: 'danger', wrap: true });
      },
    );
  };
  /** Their bookings stand; only a person can ask them to come at another hour. */
  const tellWhoIsBooked = async ({ weekday, closed, open_min, close_min }: BookingHourRow) => {
    const key = [weekday, ...(closed ? [0, 0] : [open_min, close_min])].join('.');
    const outside = await fetchWhoCountsOnIt(props.outletId, { needed: 'booking_hours', key }).catch(
      () => null,
    );
    if (!outside?.count) return;
    const [names, more] = [(outside.names ?? []).join(', '), outside.count - (outside.names ?? []).length];
    const text = more > 0 ? 'takeAway.hours.manyTpl' : 'takeAway.hours.bookedTpl';
    toast.show(t(text, { names, n: more }), { tone: 'warn', wrap: true, ms: 12_000 });
  };
  return (
    <SettingsCard
      icon={I.Clock}
      title={t('booking.set.hours')}
      desc={t(saved.source === 'booking' ? 'booking.set.hours.own' : 'booking.set.hours.outlet')}
    >
      {week.map((day) => (
        <DayRow key={day.weekday} day={day} onChange={change} />
      ))}
    </SettingsCard>
  );
}

function DayRow({ day, onChange }: { day: BookingHourRow; onChange: (day: BookingHourRow) => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const narrow = useNarrowSettings();
  const named = (weekday: 'long' | 'short') =>
    new Intl.DateTimeFormat(locale, { weekday, timeZone: 'UTC' }).format(
      new Date(addDays(A_MONDAY, day.weekday - 1)),
    );
  const name = named('long');
  const time = (side: 'open_min' | 'close_min') => (
    <PadField
      mode="time"
      primaryLabel={t('common.save')}
      title={t(side === 'open_min' ? 'booking.set.hours.opens' : 'booking.set.hours.closes', { day: name })}
      value={padOfMinute(day[side])}
      clockLocale={locale}
      onChange={(text) => {
        const minute = minuteOfPad(text, side);
        if (minute !== null && minute !== day[side]) onChange({ ...day, [side]: minute });
      }}
    />
  );
  return (
    <View style={[day.weekday < 7 && styles.rule, { borderColor: theme.rowRule }]}>
      <View style={styles.row}>
        <Text style={[styles.day, narrow && styles.shortDay]}>{narrow ? named('short') : name}</Text>
        {day.closed ? (
          <MutedText style={styles.closed}>{t('booking.set.hours.closed')}</MutedText>
        ) : (
          <View style={styles.times}>
            {time('open_min')}
            <MutedText>–</MutedText>
            {time('close_min')}
          </View>
        )}
        <ToggleSwitch
          value={!day.closed}
          accessibilityLabel={t('booking.set.hours.openDay', { day: name })}
          onChange={(isOpen) => onChange({ ...day, closed: !isOpen })}
        />
      </View>
      {!isDayValid(day) && (
        <Text style={[styles.bad, { color: theme.tonesGold.fg }]}>{t('booking.set.hours.bad')}</Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  rule: { borderBottomWidth: 1 },
  row: { flexDirection: 'row', alignItems: 'center', minHeight: 64, gap: 12 },
  day: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  shortDay: { flex: 0, width: 40 },
  closed: { flex: 1, fontSize: 15, textAlign: 'right' },
  times: { flexDirection: 'row', alignItems: 'center', gap: 6, marginLeft: 'auto' },
  bad: { paddingBottom: 12, fontSize: 13, lineHeight: 18, fontWeight: '600' },
});
