import { blockState, lateMinutes } from '@meradin/domain/booking/day/board';
import { StyleSheet } from 'react-native';
import type { ShownBooking, ShownDay } from '../../api/booking/bookingOverlay';
import { useT } from '../../i18n/I18nProvider';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { lateWord } from '../schedule/stateWord';

/** How the visit stands, where that isn't simply booked. */
export function StateWord({ booking, day, now }: { booking: ShownBooking; day: ShownDay; now: number }) {
  const t = useT();
  const theme = useThemeOnly();
  const state = blockState(booking, now, day.settings?.no_show_grace_min ?? 10);
  const isCancelled = booking.status === 'cancelled';
  if (state === 'booked' && !isCancelled) return null;
  const ink = ['late', 'conflicted', 'failed'].includes(state)
    ? theme.tonesRose.fg
    : state === 'pending_dp'
      ? theme.tonesGold.fg
      : theme.textMuted;
  return (
    <Text style={[styles.word, { color: ink }]}>
      {state === 'late'
        ? lateWord(lateMinutes(booking, now), t)
        : t(`booking.board.state.${isCancelled ? 'cancelled' : state}`)}
    </Text>
  );
}

const styles = StyleSheet.create({
  word: { paddingTop: 4, paddingBottom: 8, fontSize: 15, lineHeight: 20, fontWeight: '600' },
});
