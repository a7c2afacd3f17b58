/*
 * Lets the cashier pick another hour or person for a visit and sends the move to the server. The
 * choices live in the schedule store as a wish: a chip or an hour writes to it, and the plan
 * passed in as move carries the hours that are free and the one chosen. Saving needs a connection.
 * If the answer is lost, the lines sent are remembered, and the paper closes as soon as the
 * booking it is given matches them.
 */
import { movedTo } from '@meradin/domain/booking/day/moves';
import { liveLinesOf, shownName } from '@meradin/domain/booking/day/types';
import { localDate } from '@meradin/domain/schedule/localDate';
import { openDayAt } from '@meradin/domain/schedule/openDay';
import type { MoveBooking } from '@meradin/wire/booking/bookings';
import { type ReactNode, useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { ShownDay } from '../../api/booking/bookingOverlay';
import { moveBookingOnline } from '../../api/booking/bookings';
import { DisplayError } from '../../api/http/apiError';
import { apiErrorCode, isApiErrorLike } from '../../api/http/errors';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { newClientEventId } from '../../api/write/clientEventId';
import { mayBeDone } from '../../api/write/refusal';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SelectChip } from '../../kit/controls/SelectChip';
import { FormPart } from '../../kit/form/FormPart';
import { clockOfMinute, fmtWall } from '../../kit/format/clock';
import { useAttempt } from '../../kit/load/useAttempt';
import { ProblemText } from '../../kit/text/ProblemText';
import { MutedText } from '../../kit/text/Text';
import { useToast } from '../../kit/toast/useToast';
import { anyoneWord } from '../anyoneWord';
import { translateBookingError } from '../bookingError';
import { HourPart } from '../newBooking/HourPart';
import { longDay } from '../schedule/outletDay';
import { PaperFrame } from '../schedule/PaperFrame';
import { leavePaper, type MoveWish, openPaper, schedule, useSchedule } from '../schedule/scheduleStore';
import type { MovePlan } from './useMove';

/** Another hour or person for a visit, on the day that is shown. */
export function MovePaper(props: { move: MovePlan; day: ShownDay; date: string; days?: ReactNode }) {
  const t = useT();
  const toast = useToast();
  const locale = useLocale();
  const isOnline = useOnlineStatus() === 'online';
  const { move, day, date } = props;
  const { booking, free, chosen, staffId, lostMin } = move;
  const { busy, problem, attempt } = useAttempt({ textOf: translateBookingError });
  const offset = day.utc_offset_min;
  // Compares opening days and not calendar dates, so a visit after midnight can still belong to
  // the evening before.
  const isSameDay = openDayAt(day, Date.parse(booking.starts_at)) === date;
  // Reads the store at the moment of the press and lays the new choice over the earlier ones, so
  // picking a person keeps the hour that was wished for. If another paper is open by then, nothing
  // happens.
  const wish = (next: MoveWish) => {
    const { paper } = schedule.get();
    if (paper.kind === 'move') openPaper({ ...paper, ...next });
  };
  const { paper } = useSchedule();
  // Needed to add one line's person without losing those already picked for the other lines.
  const byLine = paper.kind === 'move' ? paper.byLine : undefined;
  // Minutes count from the start of the shown day and can run past midnight: 1,470 becomes 30,
  // which is 00:30. Without a chosen start there is no hour, and the button says so.
  const hour = chosen && clockOfMinute(chosen.at_min % 1_440, locale);

  const finish = (when: string) => {
    toast.show(t('booking.move.moved', { name: booking.contact_name, when }), {
      tone: 'success',
      wrap: true,
    });
    leavePaper({ kind: 'move', id: booking.id });
  };
  /** Its answer got lost: the schedule tells whether it was done. */
  const [unheard, setUnheard] = useState<{ lines: MoveBooking['lines']; when: string } | null>(null);
  // Compares what was sent with the booking as it is now, so this turns true by itself once a
  // newer schedule shows the move.
  const isDone = unheard !== null && isAt(booking, unheard.lines);
  // biome-ignore lint/correctness/useExhaustiveDependencies: said once.
  useEffect(() => {
    // Depends on isDone alone. With finish in the list, which is a new function on each render,
    // the toast could come more than once.
    if (isDone) finish(unheard.when);
  }, [isDone]);

  const save = () =>
    attempt(async () => {
      if (!chosen) return;
      const lines = movedTo(booking, chosen);
      // The date comes from the first line's start, because an hour past midnight falls on the day
      // after the one shown. It is named only if the visit changes its day. Otherwise the hour is
      // enough.
      const calendarDate = localDate(chosen.lines[0]!.starts_ms, offset);
      const when = isSameDay ? hour! : `${longDay(calendarDate, locale)}, ${hour}`;
      try {
        await moveBookingOnline(booking.id, { client_event_id: newClientEventId(), lines });
        finish(when);
      } catch (error) {
        // Remembered before anything is thrown again: the cashier sees the problem now, and the
        // effect above can still finish the move later.
        if (mayBeDone(error)) setUnheard({ lines, when });
        // The empty object keeps the destructuring from failing on an error that has no body.
        const { staff_id, until } = (isApiErrorLike(error) && error.body) || {};
        // Only a taken slot that also says until when gets a sentence of its own. Everything else
        // goes on to attempt as it came.
        if (apiErrorCode(error) !== 'booking_slot_taken' || typeof until !== 'string') throw error;
        const person = day.staff.find(({ id }) => id === staff_id);
        // Whoever is taken may not be among this day's staff, and then the name stays empty. The
        // hour is there, since a start was chosen.
        const said = {
          staff: person ? shownName(person) : '',
          time: hour!,
          until: fmtWall(Date.parse(until), offset, locale),
        };
        // The refused start goes into the wish as takenMin, so that the plan knows about it. The
        // sentence thrown next names the person and the end of their other work.
        wish({ takenMin: chosen.at_min });
        throw new DisplayError(t('booking.create.taken', said));
      }
    });

  // A defined staffId, null included, means one choice of person for the whole visit. Undefined
  // means that each live line gets its own row of chips. A problem from saving takes precedence
  // over the notice that the earlier hour was lost.
  return (
    <PaperFrame
      title={t('booking.move.whom', { name: booking.contact_name })}
      sub={longDay(date, locale)}
      top={props.days}
      onBack={() => openPaper({ kind: 'booking', id: booking.id })}
      foot={
        <>
          {(problem || lostMin !== null) && (
            <ProblemText style={styles.problem}>
              {problem ?? t('booking.create.lost', { time: clockOfMinute(lostMin! % 1_440, locale) })}
            </ProblemText>
          )}
          <PrimaryCta
            testID="bk-move-save"
            label={
              !isOnline
                ? t('booking.board.moveOffline')
                : hour
                  ? t('booking.move.to', { time: hour })
                  : t(free.length > 0 ? 'booking.create.otherHour' : 'booking.create.noHour')
            }
            disabled={!isOnline || !chosen}
            busy={busy}
            onPress={() => void save()}
          />
        </>
      }
    >
      <ScrollView style={styles.scroll} contentContainerStyle={styles.content}>
        {!props.days && <MutedText style={styles.hint}>{t('booking.move.hint')}</MutedText>}
        {staffId !== undefined ? (
          <FormPart label={t('booking.move.who')}>
            <Who day={day} date={date} chosen={staffId} onChoose={(next) => wish({ staffId: next })} />
          </FormPart>
        ) : (
          liveLinesOf(booking).map((line) => (
            <FormPart key={line.id} label={[line.guest_name, line.name].filter(Boolean).join(', ')}>
              <Who
                day={day}
                date={date}
                chosen={move.staffOf(line)}
                onChoose={(next) => wish({ byLine: { ...byLine, [line.id]: next } })}
              />
            </FormPart>
          ))
        )}
        <HourPart
          label={t('booking.create.when')}
          starts={free.map(({ at_min }) => at_min)}
          chosen={chosen?.at_min ?? null}
          taken={[]}
          utcOffsetMin={offset}
          onChoose={(startMin) => wish({ startMin })}
        />
      </ScrollView>
    </PaperFrame>
  );
}

/**
 * Every line sent must be found by its id with the same person and the same moment. Times are
 * parsed first, because one moment can be written in two ways, with Z or with an offset.
 */
const isAt = ({ lines }: MovePlan['booking'], wanted: MoveBooking['lines']): boolean =>
  wanted.every(({ id, starts_at, staff_id }) =>
    lines.some(
      (line) =>
        line.id === id && line.staff_id === staff_id && Date.parse(line.starts_at) === Date.parse(starts_at),
    ),
  );

/** Whoever works that day, or whoever is free. */
function Who(props: {
  day: ShownDay;
  date: string;
  chosen: string | null;
  onChoose: (staffId: string | null) => void;
}) {
  const t = useT();
  const { day, date, chosen, onChoose } = props;
  // Only an explicit false in serves leaves somebody out; undefined counts as able. If the person
  // chosen doesn't work on this date, no chip is selected.
  const people = day.staff.filter(({ working, serves }) => working[date] && serves !== false);
  return (
    <View style={styles.chips}>
      <SelectChip
        label={anyoneWord(day.settings, t)}
        selected={chosen === null}
        onPress={() => onChoose(null)}
      />
      {people.map((person) => (
        <SelectChip
          key={person.id}
          testID={`bk-move-staff-${person.id}`}
          label={shownName(person)}
          selected={chosen === person.id}
          onPress={() => onChoose(person.id)}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  scroll: { flex: 1, minHeight: 0 },
  content: { paddingBottom: 16 },
  hint: { paddingBottom: 16, fontSize: 14, lineHeight: 20 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  problem: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
