/*
 * Lets staff pick one colleague and moves a day's bookings of an absent staff member to that
 * person, one request at a time. The open bookings and the candidates are worked out again from
 * the day at each render, and only the chosen id is kept in state. That id leads to the target,
 * whose list of fitting bookings feeds both the button and the loop that sends the moves. Whatever
 * doesn't fit or is refused remains with the absent person, so the paper may be used again for the
 * next colleague.
 */
import { bookingsOf, fittingFor, handedOver } from '@meradin/domain/booking/day/moves';
import { shownName } from '@meradin/domain/booking/day/types';
import { openDayAt } from '@meradin/domain/schedule/openDay';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { ShownBooking, ShownDay } from '../../api/booking/bookingOverlay';
import { moveBookingOnline } from '../../api/booking/bookings';
import { DisplayError } from '../../api/http/apiError';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { newClientEventId } from '../../api/write/clientEventId';
import { isRefusal } from '../../api/write/refusal';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { fmtWall } from '../../kit/format/clock';
import { useAttempt } from '../../kit/load/useAttempt';
import { Press } from '../../kit/Press';
import { ProblemText } from '../../kit/text/ProblemText';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { StaffAvatar } from '../../service/people/StaffAvatar';
import { translateBookingError } from '../bookingError';
import { longDay } from '../schedule/outletDay';
import { PaperFrame } from '../schedule/PaperFrame';
import { closePaper, leavePaper } from '../schedule/scheduleStore';

/** Somebody is ill: all their customers of a day go to a colleague, at the same hours. */
export function HandOverPaper(props: { day: ShownDay; staffId: string; date: string }) {
  const t = useT();
  const toast = useToast();
  const theme = useThemeOnly();
  const locale = useLocale();
  const isOnline = useOnlineStatus() === 'online';
  const { day, staffId, date } = props;
  // Holds the id and not the person, since the staff objects and their fitting lists are made anew
  // whenever the day changes.
  const [chosen, choose] = useState<string | null>(null);
  const { busy, problem, attempt } = useAttempt({ textOf: translateBookingError });
  // Goes by the day that openDayAt gives for the start, not by the date written in the UTC string.
  const isThatDay = ({ starts_at }: ShownBooking) => openDayAt(day, Date.parse(starts_at)) === date;
  // Customers who have arrived are left out, so they count neither as fitting nor towards the
  // total that closes the paper. The order is that of the start strings, compared as text.
  const theirs = bookingsOf(day, staffId, new Set())
    .filter((booking) => isThatDay(booking) && booking.status !== 'arrived')
    .sort((a, b) => a.starts_at.localeCompare(b.starts_at));
  // May be undefined when the person is not in the day's staff; the title then gets an empty name.
  const away = day.staff.find(({ id }) => id === staffId);
  // A colleague needs a working entry for this date, and a missing "serves" counts as yes: only an
  // explicit false excludes. Whoever can take the most customers comes first and is the one
  // offered at the start.
  const others = day.staff
    .filter(({ id, working, serves }) => id !== staffId && working[date] && serves !== false)
    .map((person) => ({
      person,
      fitting: fittingFor(day, theirs, { from: staffId, to: person.id, date }),
    }))
    .sort((a, b) => b.fitting.length - a.fitting.length);
  // The list is sorted anew with each customer that is moved: whoever was offered stays.
  if (chosen === null && others[0]) choose(others[0].person.id);
  // Undefined when there are no candidates, or when the chosen one is no longer among them. No row
  // is checked then and the button is gone, until somebody presses a row.
  const target = others.find(({ person }) => person.id === chosen);

  /** Whoever doesn't fit stays in the list, for somebody else. Without an answer it stops. */
  const moveAll = () =>
    attempt(async () => {
      // Target and theirs are those of the render in which the button was pressed, so a list that
      // changes during the moves affects neither the loop nor the final count.
      if (!target) return;
      const { id } = target.person;
      const name = shownName(target.person);
      // Names of the refused ones only; customers who never fitted are not added here.
      const left: string[] = [];
      let moved = 0;
      try {
        // Each move is awaited before the next is sent, so moved is exact at whatever point the
        // loop ends.
        for (const booking of target.fitting) {
          try {
            const lines = handedOver(booking, staffId, id);
            // Each booking gets a client event id of its own, because each is a separate write.
            await moveBookingOnline(booking.id, { client_event_id: newClientEventId(), lines });
            moved++;
          } catch (error) {
            // A refusal concerns this one booking, so the loop goes on with the next. With any
            // other error the outcome is unknown, and throwing it again ends the loop before more
            // is sent.
            if (!isRefusal(error)) throw error;
            left.push(booking.contact_name);
          }
        }
        // Compared with all customers, not with those who fit. With 5 customers of whom 4 fit,
        // four successful moves give 4 against 5: the paper stays open for the fifth, and as
        // nobody was refused there is no error either.
        if (moved === theirs.length) leavePaper({ kind: 'handOver', staffId, date });
        else if (left.length > 0)
          throw new DisplayError(t('booking.attention.handOver.left', { names: left.join(', '), name }));
      } finally {
        // Runs after a throw as well: if the third of five moves fails, the two that went through
        // are still reported.
        if (moved > 0)
          toast.show(t('booking.attention.handOver.done', { n: moved, name }), { tone: 'success' });
      }
    });

  // The button also stays while busy, since the fitting list can shrink to nothing as the
  // customers are moved.
  return (
    <PaperFrame
      title={t('booking.attention.handOver.title', { name: away ? shownName(away) : '' })}
      sub={longDay(date, locale)}
      onBack={closePaper}
      foot={
        <>
          <ProblemText style={styles.problem}>{problem}</ProblemText>
          {target && (target.fitting.length > 0 || busy) && (
            <PrimaryCta
              testID="bk-hand-over"
              label={t('booking.attention.handOver.go', {
                n: target.fitting.length,
                name: shownName(target.person),
              })}
              disabled={!isOnline}
              busy={busy}
              onPress={() => void moveAll()}
            />
          )}
        </>
      }
    >
      <ScrollView style={styles.scroll}>
        {others.length === 0 && (
          <MutedText style={styles.fact}>{t('booking.attention.handOver.nobody')}</MutedText>
        )}
        {others.map(({ person, fitting }) => (
          <Press
            key={person.id}
            role="radio"
            checked={person.id === target?.person.id}
            testID={`bk-to-${person.id}`}
            onPress={() => choose(person.id)}
            style={[
              styles.row,
              { borderColor: person.id === target?.person.id ? theme.text : theme.chipBorder },
            ]}
          >
            <StaffAvatar person={{ shortName: shownName(person), color: String(person.color) }} size={32} />
            <Text style={styles.name}>{shownName(person)}</Text>
            <MutedText style={styles.fact}>
              {t('booking.attention.handOver.fits', { n: fitting.length, all: theirs.length })}
            </MutedText>
          </Press>
        ))}
        <View style={styles.list}>
          {theirs.map((booking) => {
            const when = fmtWall(Date.parse(booking.starts_at), day.utc_offset_min, locale);
            // Compared by object identity, which is why both lists have to come from the same
            // render. Without a target nobody is marked.
            const stays = target && !target.fitting.includes(booking);
            return (
              <Text
                key={booking.id}
                style={[styles.fact, { color: stays ? theme.tonesRose.fg : theme.textSub }]}
              >
                {`${when} ${booking.contact_name}`}
                {stays && `: ${t('booking.attention.handOver.clash', { name: shownName(target.person) })}`}
              </Text>
            );
          })}
        </View>
      </ScrollView>
    </PaperFrame>
  );
}

const styles = StyleSheet.create({
  scroll: { flex: 1, minHeight: 0 },
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 14,
    marginBottom: 8,
    borderWidth: 1.5,
    borderRadius: 14,
  },
  name: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  fact: { fontSize: 14, lineHeight: 22 },
  list: { paddingVertical: 12 },
  problem: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
