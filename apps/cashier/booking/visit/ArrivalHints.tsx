import {
  absentToday,
  canBeginNow,
  earlyHint,
  insteadOfLate,
  lateClash,
  ON_TIME_MS,
  otherDayClash,
  takenMeanwhile,
  worthShortening,
} from '@meradin/domain/booking/day/arrivals';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ShownBooking, ShownDay } from '../../api/booking/bookingOverlay';
import { editBookingOnline } from '../../api/booking/bookings';
import { newClientEventId } from '../../api/write/clientEventId';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { SelectChip } from '../../kit/controls/SelectChip';
import { fmtWall } from '../../kit/format/clock';
import { timeSpan } from '../../kit/format/timeSpan';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { translateBookingError } from '../bookingError';

export type Reassigned = readonly { line_id: string; staff_id: string }[];

interface HintProps {
  booking: ShownBooking;
  day: ShownDay;
  now: number;
}

interface ChoiceProps extends HintProps {
  chosen: Reassigned;
  onChoose: (next: Reassigned) => void;
}

const graceOf = ({ settings }: ShownDay): number => settings?.no_show_grace_min ?? 10;

/** Who came late would make the next customer wait: a colleague who is free helps both, or a little less time. */
export function LateHint({ booking, day, now, chosen, onChoose }: ChoiceProps) {
  const t = useT();
  const toast = useToast();
  const theme = useThemeOnly();
  const locale = useLocale();
  const [isDone, setDone] = useState(false);
  // Once somebody sits there, it counts when they came.
  const cameAt = booking.arrived_at ? Date.parse(booking.arrived_at) : now;
  const found = isDone ? null : lateClash(booking, day, cameAt, graceOf(day));
  // Who serves somebody else by now can't begin at all, which stands above.
  const isTaken =
    !booking.arrived_at &&
    takenMeanwhile(booking, day, now, graceOf(day)).some(({ lineId }) => lineId === found?.lineId);
  const clash = isTaken ? null : found;
  const line = clash && booking.lines.find(({ id }) => id === clash.lineId);
  const shorter = clash && line ? worthShortening(line, clash) : null;
  const shorten = useOneAtATime(async () => {
    if (!clash || shorter === null) return;
    const lines = [{ id: clash.lineId, duration_min: shorter }];
    try {
      await editBookingOnline(booking.id, { client_event_id: newClientEventId(), lines });
      setDone(true);
      const said = { service: clash.serviceName, time: wall(clash.nextStartMs) };
      toast.show(t('booking.datang.shortened', said), { tone: 'success', wrap: true });
    } catch (error) {
      toast.show(translateBookingError(error, t), { tone: 'danger', wrap: true });
    }
  });
  const wall = (ms: number) => fmtWall(ms, day.utc_offset_min, locale);
  const minutes = line ? (Date.parse(line.ends_at) - Date.parse(line.starts_at)) / 60_000 : 0;
  if (!clash || clash.shortenToMin >= minutes) return null;
  const free = booking.arrived_at ? [] : insteadOfLate(booking, day, now, clash);
  return (
    <View testID="bk-late" style={[styles.hint, { backgroundColor: theme.tonesGold.bg }]}>
      <Text style={[styles.text, { color: theme.tonesGold.fg }]}>
        {t('booking.datang.lateClash', {
          late: timeSpan(clash.lateMin, t),
          staff: clash.staffName,
          next: clash.nextName,
          time: wall(clash.nextStartMs),
          end: wall(clash.projectedEndMs),
        })}
      </Text>
      {free.length > 0 && (
        <>
          <Text style={[styles.text, { color: theme.tonesGold.fg }]}>{t('booking.datang.instead')}</Text>
          <Colleagues lineId={clash.lineId} free={free} chosen={chosen} onChoose={onChoose} />
        </>
      )}
      {shorter !== null && (
        <GhostButton testID="bk-shorten" onPress={() => void shorten()}>
          {t('booking.datang.shorten', { n: shorter })}
        </GhostButton>
      )}
    </View>
  );
}

/** Until when somebody has to wait who comes early, because the one who serves them is taken. */
export const waitOf = (booking: ShownBooking, day: ShownDay, now: number) =>
  canBeginNow(booking, day, now) ? null : earlyHint(booking, day, now, ON_TIME_MS / 60_000);

export function EarlyHint({ booking, day, now }: HintProps) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const hint = waitOf(booking, day, now);
  if (!hint) return null;
  return (
    <View testID="bk-early" style={[styles.hint, { backgroundColor: theme.tonesGold.bg }]}>
      <Text style={[styles.text, { color: theme.tonesGold.fg }]}>
        {t('booking.datang.early', {
          name: booking.contact_name,
          staff: hint.staffName,
          time: fmtWall(hint.untilMs, day.utc_offset_min, locale),
        })}
      </Text>
    </View>
  );
}

/** Who can't serve a customer who is here now, and who could do it instead. */
export function InsteadHint({ booking, day, now, chosen, onChoose }: ChoiceProps) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const absent = absentToday(booking, day, now);
  const taken = [
    ...otherDayClash(booking, day, now),
    ...takenMeanwhile(booking, day, now, graceOf(day)),
  ].filter(({ lineId }) => !absent.some((each) => each.lineId === lineId));
  return [...absent, ...taken].map(({ lineId, serviceName, staffName, untilMs, free }) => (
    <View key={lineId} style={[styles.hint, { backgroundColor: theme.tonesGold.bg }]}>
      <Text style={[styles.text, { color: theme.tonesGold.fg }]}>
        {untilMs === null
          ? t('booking.datang.absent', { staff: staffName, service: serviceName })
          : t(free.length > 0 ? 'booking.datang.busyNow' : 'booking.datang.early', {
              name: booking.contact_name,
              staff: staffName,
              service: serviceName,
              time: fmtWall(untilMs, day.utc_offset_min, locale),
            })}
      </Text>
      <Colleagues lineId={lineId} free={free} chosen={chosen} onChoose={onChoose} />
    </View>
  ));
}

/** Who could serve them instead, from the moment they are marked as here. */
function Colleagues({
  lineId,
  free,
  chosen,
  onChoose,
}: {
  lineId: string;
  free: readonly { id: string; name: string }[];
} & Pick<ChoiceProps, 'chosen' | 'onChoose'>) {
  if (free.length === 0) return null;
  const others = chosen.filter((each) => each.line_id !== lineId);
  return (
    <View style={styles.chips}>
      {free.map(({ id, name }) => {
        const isChosen = chosen.some((each) => each.line_id === lineId && each.staff_id === id);
        return (
          <SelectChip
            key={id}
            label={name}
            selected={isChosen}
            onPress={() => onChoose(isChosen ? others : [...others, { line_id: lineId, staff_id: id }])}
          />
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  hint: { gap: 8, marginBottom: 8, padding: 12, borderRadius: 14 },
  text: { fontSize: 14, lineHeight: 20, fontWeight: '500' },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
