import { type CancelChoice, cancelChoices } from '@meradin/domain/booking/cancelChoices';
import type { BookingSettings } from '@meradin/wire/booking/bookingSettings';
import type { ServiceBooking } from '@meradin/wire/booking/bookings';
import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { cancelBookingOnline } from '../../api/booking/bookings';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { newClientEventId } from '../../api/write/clientEventId';
import { mayBeDone } from '../../api/write/refusal';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtIDR } from '../../kit/format/money';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { useAttempt } from '../../kit/load/useAttempt';
import { Press } from '../../kit/Press';
import { ProblemText } from '../../kit/text/ProblemText';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { UNDO_MS } from '../../kit/toast/undoMs';
import { useToast } from '../../kit/toast/useToast';
import { openDrawerFor } from '../../payment/afterPayment';
import { askManager } from '../../session/approval/askManager';
import { useCan } from '../../session/permissions/useCan';
import { needShift } from '../../shift/needShift';
import { translateBookingError } from '../bookingError';
import { keepUnsure, useUnsureSettles } from './unsureSettle';
import { useRestore } from './useRestore';

/** Calls a visit off, or decides about the money of one that didn't happen. */
export function SettlePart(props: {
  booking: ServiceBooking;
  settings: BookingSettings;
  now: number;
  /** Hears what becomes of their money. */
  onDone: (outcome: CancelChoice['result']['outcome'] | undefined) => void;
  onClose?: () => void;
}) {
  const t = useT();
  const toast = useToast();
  const theme = useThemeOnly();
  const mayDecide = useCan('booking.dp.manage');
  const isOnline = useOnlineStatus() === 'online';
  const { settings, now, onDone } = props;
  // After a lost answer nobody knows whether it was done: only the same decision can be sent again.
  const unsure = useUnsureSettles().find((each) => each.booking.id === props.booking.id);
  const { booking } = unsure ?? props;
  const paid = booking.dp_paid;
  const { busy, problem, setError, attempt } = useAttempt({ textOf: translateBookingError });
  const eventId = useRef(newClientEventId());
  const restore = useRestore();
  const isMissed = booking.status === 'no_show';
  const isOver = isMissed || booking.status === 'cancelled';
  const { contact_name: name } = booking;
  const minutesBefore =
    (Date.parse(booking.starts_at) - (booking.cancelled_at ? Date.parse(booking.cancelled_at) : now)) /
    60_000;
  const possible = cancelChoices({
    mode: isMissed ? 'no_show' : 'cancel',
    paid,
    minutesBefore,
    rule: booking.cancel_rule ?? settings,
  }).filter(({ id, result }) => (!isOver || id !== 'ask') && result.outcome !== booking.dp_outcome);
  const choices = unsure ? [unsure.choice] : possible;

  const decide = useOneAtATime(async (choice: CancelChoice | null) => {
    setError(null);
    const refund = choice?.result.refund ?? 0;
    if (refund > 0 && !(await needShift())) return;
    const approval =
      choice?.result.needs_manage && !mayDecide
        ? await askManager({
            title: t('booking.cancel.pin'),
            subtitle: `${name}: ${t(`booking.cancel.c.${choice.result.outcome}`)}. ${bodyOf(choice)}`,
            capability: 'booking.dp.manage',
            requireOnline: true,
          })
        : undefined;
    if (approval === null) return;
    const wire = choice && choice.id !== 'rule' ? choice.id : undefined;
    const body = {
      client_event_id: unsure?.eventId ?? eventId.current,
      ...(wire && { choice: wire }),
      asked_by: 'customer' as const,
    };
    await attempt(async () => {
      const cash = await cancelBookingOnline(booking.id, body, approval?.token).catch((failure) => {
        const isUnsure = choice && mayBeDone(failure);
        const told = { eventId: body.client_event_id, booking };
        keepUnsure(booking.id, isUnsure ? { ...told, choice } : null);
        throw failure;
      });
      // Money that was put by can still go back: that is another decision.
      eventId.current = newClientEventId();
      keepUnsure(booking.id, null);
      openDrawerFor(booking.id, [], cash);
      const other = refund - cash;
      const said =
        cash > 0 && other > 0
          ? 'booking.cancel.doneBoth'
          : cash > 0
            ? 'booking.cancel.doneCash'
            : refund > 0
              ? 'booking.cancel.doneOther'
              : isOver
                ? 'booking.cancel.settled'
                : 'booking.cancel.done';
      toast.show(t(said, { name, amount: fmtIDR(cash || refund), other: fmtIDR(other) }), {
        tone: 'success',
        wrap: true,
        // Money that has gone back doesn't come with it.
        ...(refund === 0 && {
          ms: UNDO_MS,
          action: { label: t('reservasi.undo'), onPress: () => void restore(booking) },
        }),
      });
      onDone(choice?.result.outcome);
    });
  });

  return (
    <View testID="bk-settle" style={styles.part}>
      <Text style={styles.title}>
        {paid > 0
          ? t('booking.cancel.paidTpl', { name, amount: fmtIDR(paid) })
          : t('booking.cancel.sure', { name })}
      </Text>
      {unsure && <Text style={{ color: theme.tonesGold.fg }}>{t('booking.cancel.unsure')}</Text>}
      {choices.map((choice) => (
        <Press
          key={choice.id}
          testID={`bk-choice-${choice.id}`}
          disabled={!isOnline || busy}
          onPress={() => void decide(choice)}
          style={[styles.choice, { borderColor: theme.chipBorder }, busy && styles.busy]}
        >
          <View style={styles.grow}>
            <Text style={styles.name}>{t(`booking.cancel.c.${choice.result.outcome}`)}</Text>
            <MutedText style={styles.text}>{bodyOf(choice)}</MutedText>
          </View>
          <View style={styles.badges}>
            {choice.byRule && <Badge text={t('booking.cancel.badgeRule')} tone={theme.tonesGreen} />}
            {choice.result.needs_manage && !mayDecide && (
              <Badge text={t('booking.cancel.badgePin')} tone={theme.tonesGold} />
            )}
          </View>
        </Press>
      ))}
      {!isOnline && <MutedText>{t('booking.cancel.offline')}</MutedText>}
      <ProblemText style={styles.problem}>{problem}</ProblemText>
      <View style={styles.buttons}>
        {props.onClose && (
          <GhostButton style={styles.grow} onPress={props.onClose}>
            {t('booking.cancel.keep')}
          </GhostButton>
        )}
        {choices.length === 0 && (
          <GhostButton
            testID="bk-cancel-yes"
            tone="danger"
            disabled={!isOnline || busy}
            style={styles.grow}
            onPress={() => void decide(null)}
          >
            {t('booking.cancel.yes')}
          </GhostButton>
        )}
      </View>
    </View>
  );

  function bodyOf({ result }: CancelChoice): string {
    return t(`booking.cancel.c.${result.outcome}Body`, {
      refund: fmtIDR(result.refund),
      forfeit: fmtIDR(result.forfeit),
      amount: fmtIDR(paid),
      days: booking.cancel_rule?.credit_valid_days ?? settings.credit_valid_days,
    });
  }
}

const Badge = ({ text, tone }: { text: string; tone: { bg: string; fg: string } }) => (
  <Text style={[styles.badge, { backgroundColor: tone.bg, color: tone.fg }]}>{text}</Text>
);

const styles = StyleSheet.create({
  busy: { opacity: 0.45 },
  part: { gap: 8, paddingVertical: 8 },
  title: { fontSize: 15, lineHeight: 21, fontWeight: '600' },
  choice: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 8,
    paddingHorizontal: 14,
    borderWidth: 1.5,
    borderRadius: 14,
  },
  grow: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  text: { fontSize: 13, lineHeight: 18 },
  badges: { alignItems: 'flex-end', gap: 4 },
  badge: {
    fontSize: 12,
    lineHeight: 16,
    fontWeight: '700',
    paddingVertical: 3,
    paddingHorizontal: 8,
    borderRadius: 10,
    overflow: 'hidden',
  },
  problem: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  buttons: { flexDirection: 'row', gap: 8 },
});
