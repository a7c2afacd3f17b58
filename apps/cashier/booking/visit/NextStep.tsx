/*
 * Picks the single action that fits the state of a visit: arrival while it is expected, payment
 * once it has arrived, a late arrival after a no-show, and restoring after a cancellation. The
 * branches are tried in that order, and a visit that fits none shows nothing. Changes of status go
 * through mark from the shared visit state, which also tells which booking is busy or just
 * settled.
 */
import { otherDayClash } from '@meradin/domain/booking/day/arrivals';
import { isLateBy } from '@meradin/domain/booking/day/board';
import { dpPaid, isExpected } from '@meradin/domain/booking/day/types';
import { openDayAt } from '@meradin/domain/schedule/openDay';
import { StyleSheet, View } from 'react-native';
import type { ShownBooking, ShownDay } from '../../api/booking/bookingOverlay';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { Text } from '../../kit/text/Text';
import { useCan } from '../../session/permissions/useCan';
import { type Reassigned, waitOf } from './ArrivalHints';
import { useRestore } from './useRestore';
import type { useVisit } from './useVisit';

/** The one thing that comes next with a visit. */
export function NextStep(props: {
  booking: ShownBooking;
  day: ShownDay;
  today: string;
  now: number;
  visit: ReturnType<typeof useVisit>;
  /** Who serves them instead of whoever is taken. */
  reassign: Reassigned;
  /** What the whole visit comes to. */
  total: number;
  /** Somebody has seen who is taken now. */
  isEarly: boolean;
  onEarly: () => void;
  onPay: () => void;
}) {
  const t = useT();
  const mayTakeMoney = useCan('sales.payment.take');
  const isOnline = useOnlineStatus() === 'online';
  const restore = useRestore();
  const { booking, day, today, now, reassign } = props;
  const { mark, busyId, settledId } = props.visit;
  const { status } = booking;
  // The opening day the visit belongs to. It is compared with today as text, which works because
  // the year comes first.
  const date = openDayAt(day, Date.parse(booking.starts_at));
  const isBusy = busyId === booking.id;
  // The reassign field is left out when nobody is replaced, so a plain arrival doesn't carry an
  // empty list.
  const arrival = { to: 'arrived' as const, ...(reassign.length > 0 && { reassign: [...reassign] }) };

  if (isExpected(booking)) {
    // Without a setting, a visit counts as missed by a limit of 15 minutes.
    const isMissed = isLateBy(day.settings?.no_show_after_min ?? 15, booking, now);
    // Arriving can take two presses. If somebody is still taken, the first only calls onEarly, and
    // once isEarly is set the next one marks the arrival. A visit from a later day is checked for
    // clashes with today's work, any other for a wait.
    const arrive = () => {
      const waits =
        date > today ? otherDayClash(booking, day, now).length > 0 : waitOf(booking, day, now) !== null;
      if (waits && !props.isEarly) props.onEarly();
      else void mark(booking, arrival);
    };
    return (
      <View style={styles.buttons}>
        {isMissed && (
          <GhostButton
            testID="bk-no-show"
            disabled={isBusy}
            onPress={() => void mark(booking, { to: 'no_show' })}
          >
            {t('booking.list.noShow')}
          </GhostButton>
        )}
        <PrimaryCta
          testID="bk-arrive"
          label={t(date !== today ? 'booking.datang.today' : 'booking.list.arrived')}
          busy={isBusy}
          onPress={arrive}
          style={styles.grow}
        />
      </View>
    );
  }
  // Without the right to take money an arrived visit falls through to the end and shows nothing.
  // The deposit is taken off: 100,000 with 40,000 paid leaves 60,000, and a deposit above the
  // total leaves 0.
  if (status === 'arrived' && mayTakeMoney) {
    return (
      <PrimaryCta
        testID="bk-pay"
        label={t('booking.datang.pay')}
        amount={Math.max(0, props.total - dpPaid(booking))}
        onPress={props.onPay}
      />
    );
  }
  if (status === 'no_show') {
    // Just settled here: the cashier reads what became of the deposit, the button speaks of paying
    // in full, and mark is told so by its third argument.
    const isSettled = settledId === booking.id;
    const told = booking.dp_outcome === 'refund' ? 'booking.datang.dpReturned' : 'booking.datang.dpKept';
    return (
      <View style={styles.asked}>
        {isSettled && <Text role="status">{t(told, { name: booking.contact_name })}</Text>}
        <GhostButton
          testID="bk-arrive"
          disabled={isBusy}
          onPress={() => void mark(booking, arrival, isSettled)}
        >
          {t(isSettled ? 'booking.datang.payFull' : 'booking.datang.afterAll')}
        </GhostButton>
      </View>
    );
  }
  // A cancelled visit can be restored on its own day or before it, not afterwards.
  if (status !== 'cancelled' || date < today) return null;
  return (
    <GhostButton testID="bk-restore" disabled={!isOnline} onPress={() => void restore(booking)}>
      {t('booking.attention.a.restore')}
    </GhostButton>
  );
}

const styles = StyleSheet.create({
  asked: { gap: 8 },
  buttons: { flexDirection: 'row', gap: 8 },
  grow: { flex: 1, minWidth: 0 },
});
