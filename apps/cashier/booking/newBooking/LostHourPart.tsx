/*
 * Tells that the hour of the draft is gone and offers the next one, if there is one. Who took it
 * and until when is said only if that person is found in the day's staff. Pressing the button
 * merely hands the minute to `onTake`; the parent puts it into the draft.
 */
import { shownName } from '@meradin/domain/booking/day/types';
import { StyleSheet, View } from 'react-native';
import type { ShownDay } from '../../api/booking/bookingOverlay';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { clockOfMinute, fmtWall } from '../../kit/format/clock';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { LostHour } from './usePlan';

/** Another till was quicker. The customer hears it first; the next hour is taken by nobody but a person. */
export function LostHourPart(props: { lost: LostHour; day: ShownDay; onTake: (startMin: number) => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { lost, day } = props;
  // Null when there is no hour to offer: the message then stands without a button.
  const { next } = lost;
  // Minutes past midnight are brought back to the clock, so 1500 reads as minute 60, one o'clock.
  const clock = (minute: number) => clockOfMinute(minute % 1_440, locale);
  // An id that matches nobody leads to the shorter message, which needs neither a name nor an end.
  const person = day.staff.find(({ id }) => id === lost.staffId);
  const time = clock(lost.atMin);
  return (
    <View testID="bk-lost" style={[styles.part, { backgroundColor: theme.tonesGold.bg }]}>
      <Text role="alert" style={[styles.text, { color: theme.tonesGold.fg }]}>
        {person
          ? t('booking.create.taken', {
              time,
              staff: shownName(person),
              until: fmtWall(lost.untilMs, day.utc_offset_min, locale),
            })
          : t('booking.create.lost', { time })}
      </Text>
      {next !== null && (
        <GhostButton testID="bk-take-next" onPress={() => props.onTake(next)}>
          {t('booking.create.take', { time: clock(next) })}
        </GhostButton>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  part: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginTop: 8,
    paddingVertical: 8,
    paddingHorizontal: 14,
    borderRadius: 14,
  },
  text: { flex: 1, fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
