import { localDate } from '@meradin/domain/booking/day/board';
import { freeSlots, movedTo } from '@meradin/domain/booking/day/moves';
import { liveLinesOf, shownName } from '@meradin/domain/booking/day/types';
import { useMemo, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { ShownBooking, ShownDay } from '../../api/booking/bookingOverlay';
import { moveBookingOnline } from '../../api/booking/bookings';
import { apiErrorCode, isApiErrorLike } from '../../api/http/errors';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { newClientEventId } from '../../api/write/clientEventId';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SelectChip } from '../../kit/controls/SelectChip';
import { FormPart } from '../../kit/form/FormPart';
import { clockOfMinute, fmtWall } from '../../kit/format/clock';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { anyoneWord } from '../anyoneWord';
import { translateBookingError } from '../bookingError';
import { HourPart } from '../newBooking/HourPart';
import { longDay } from '../schedule/outletDay';
import { PaperFrame } from '../schedule/PaperFrame';
import { closePaper, openPaper } from '../schedule/scheduleStore';

/** Another hour or person for a visit, on the day that is shown. */
export function MovePaper(props: { booking: ShownBooking; day: ShownDay; date: string; now: number }) {
  const t = useT();
  const toast = useToast();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const isOnline = useOnlineStatus() === 'online';
  const { booking, day, date, now } = props;
  const people = new Set(liveLinesOf(booking).map(({ staff_id }) => staff_id));
  const [own] = people;
  // Undefined: everybody keeps their own service.
  const [staffId, setStaff] = useState<string | null | undefined>(people.size === 1 ? own : undefined);
  const [wanted, want] = useState<number | null>(null);
  const [problem, setProblem] = useState('');
  const offset = day.utc_offset_min;
  const stepMin = day.settings?.slot_step_min ?? 15;
  const slots = useMemo(
    () => freeSlots(day, booking, { date, ...(staffId !== undefined && { staffId }), stepMin, nowMs: now }),
    [day, booking, date, staffId, stepMin, now],
  );
  const start = Date.parse(booking.starts_at);
  const isSameDay = localDate(start, offset) === date;
  const startMin = Math.round((start + offset * 60_000 - Date.parse(date)) / 60_000);
  const isWhere = ({ at_min, staff }: (typeof slots)[number]) =>
    isSameDay && at_min === startMin && staff[0] === own;
  const free = slots.filter((slot) => !isWhere(slot));
  const chosen =
    free.find(({ at_min }) => at_min >= (wanted ?? (isSameDay ? startMin : 0))) ?? free[0] ?? null;
  const hour = chosen && clockOfMinute(chosen.at_min % 1_440, locale);

  const move = useOneAtATime(async () => {
    if (!chosen) return;
    setProblem('');
    const lines = movedTo(booking, chosen);
    try {
      await moveBookingOnline(booking.id, { client_event_id: newClientEventId(), lines });
      const when = isSameDay ? hour! : `${longDay(date, locale)}, ${hour}`;
      toast.show(t('booking.move.moved', { name: booking.contact_name, when }), {
        tone: 'success',
        wrap: true,
      });
      closePaper();
    } catch (error) {
      const { staff_id, until } = (isApiErrorLike(error) && error.body) || {};
      if (apiErrorCode(error) !== 'booking_slot_taken' || typeof until !== 'string') {
        setProblem(translateBookingError(error, t));
        return;
      }
      const person = day.staff.find(({ id }) => id === staff_id);
      const said = {
        staff: person ? shownName(person) : '',
        time: hour!,
        until: fmtWall(Date.parse(until), offset, locale),
      };
      setProblem(t('booking.create.taken', said));
      want(Math.ceil((Date.parse(until) + offset * 60_000 - Date.parse(date)) / 60_000));
    }
  });

  return (
    <PaperFrame
      title={t('booking.move.whom', { name: booking.contact_name })}
      sub={longDay(date, locale)}
      onBack={() => openPaper({ kind: 'booking', id: booking.id })}
      foot={
        <>
          {problem !== '' && (
            <Text role="alert" style={[styles.problem, { color: theme.tonesRose.fg }]}>
              {problem}
            </Text>
          )}
          <PrimaryCta
            testID="bk-move-save"
            label={
              !isOnline
                ? t('booking.board.moveOffline')
                : hour
                  ? t('booking.move.to', { time: hour })
                  : t('booking.create.noHour')
            }
            disabled={!isOnline || !chosen}
            onPress={() => void move()}
          />
        </>
      }
    >
      <ScrollView style={styles.scroll} contentContainerStyle={styles.content}>
        <Text style={[styles.hint, { color: theme.textMuted }]}>{t('booking.move.hint')}</Text>
        <FormPart label={t('booking.move.who')}>
          <View style={styles.chips}>
            <SelectChip
              label={anyoneWord(day.settings, t)}
              selected={staffId === null}
              onPress={() => setStaff(null)}
            />
            {day.staff
              .filter(({ working, serves }) => working[date] && serves !== false)
              .map((person) => (
                <SelectChip
                  key={person.id}
                  testID={`bk-move-staff-${person.id}`}
                  label={shownName(person)}
                  selected={staffId === person.id}
                  onPress={() => setStaff(person.id)}
                />
              ))}
          </View>
        </FormPart>
        <HourPart
          label={t('booking.create.when')}
          starts={free.map(({ at_min }) => at_min)}
          chosen={chosen?.at_min ?? null}
          taken={[]}
          utcOffsetMin={offset}
          onChoose={want}
        />
      </ScrollView>
    </PaperFrame>
  );
}

const styles = StyleSheet.create({
  scroll: { flex: 1, minHeight: 0 },
  content: { paddingBottom: 16 },
  hint: { paddingBottom: 16, fontSize: 14, lineHeight: 20 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  problem: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
