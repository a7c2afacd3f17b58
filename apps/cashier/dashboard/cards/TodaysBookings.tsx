/*
 * Draws two cards from the booking day of one outlet: who is still to come, and how much of each
 * person's time is filled. Both lists are worked out from the same day and the same minute, the
 * first by nextBookings and the second by the domain's boardColumns. Either card is left out when
 * its list is empty, and both while there is no day.
 */
import { boardColumns } from '@meradin/domain/booking/day/board';
import { openDayAt } from '@meradin/domain/schedule/openDay';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ShownDay } from '../../api/booking/bookingOverlay';
import { hoursText } from '../../booking/schedule/outletDay';
import { stateWord } from '../../booking/schedule/stateWord';
import { useBookingBoard } from '../../booking/schedule/useBookingBoard';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtWall } from '../../kit/format/clock';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useMinuteNow } from '../../sync/useMinuteNow';
import { CardRow } from './CardRow';
import { type NextBooking, nextBookings } from './nextBookings';
import { RowsCard } from './RowsCard';

/**
 * Only the rows stop at five. The head counts everybody still to come, so with eight of them it
 * says 8 above five rows.
 */
const SHOWN = 5;

/** Who comes next, and how full everybody's day is. */
export function TodaysBookings(props: {
  outlet: Outlet;
  /** Its name, beside figures of all the others. */
  at: string | undefined;
  onOpen: (() => void) | undefined;
}) {
  const { outlet, at, onOpen } = props;
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { day } = useBookingBoard(outlet.id);
  // Both lists depend on this, so somebody turns late or drops out as time passes, even when no
  // booking changes.
  const now = useMinuteNow(true);
  // The cards around it are drawn anew with each answer of the server.
  const next = useMemo(() => (day ? nextBookings(day, now) : []), [day, now]);
  // This has to stand above the return for a missing day, like all hooks here, so the missing day
  // is dealt with inside it.
  const people = useMemo(() => (day ? peopleOf(day, now) : []), [day, now]);
  if (!day) return null;
  return (
    <>
      {next.length > 0 && (
        <RowsCard
          testID="dasbor-bookings"
          title={[t('dasbor.bookings.next'), at].filter(Boolean).join(', ')}
          unit={t('dasbor.bookings.todayTpl', { n: next.length })}
          onOpen={onOpen}
        >
          {next.slice(0, SHOWN).map((each, index) => (
            <BookingRow
              key={each.booking.id}
              next={each}
              time={fmtWall(Date.parse(each.booking.starts_at), day.utc_offset_min, locale)}
              isFirst={index === 0}
            />
          ))}
        </RowsCard>
      )}
      {people.length > 0 && (
        <RowsCard
          testID="dasbor-booked"
          title={[t('dasbor.bookings.booked'), at].filter(Boolean).join(', ')}
          unit={t('dasbor.range.today')}
          onOpen={onOpen}
        >
          {people.map(({ staffId, name, working, utilisation }, index) => {
            const { filled_min: filled, available_min: available } = utilisation;
            // 90 of 480 minutes are 18.75, shown as 19%. 500 of 480 would be 104 and stops at 100.
            // The 1 keeps 0 available minutes from being a division by zero; the row shows no
            // percentage in that case.
            const share = Math.min(100, Math.round((filled / Math.max(1, available)) * 100));
            // Somebody not working gets the word for off in muted ink and no hours. Somebody
            // working with 0 available minutes gets the same word, but keeps the hours and the
            // usual ink.
            return (
              <CardRow
                key={staffId}
                name={name}
                {...(working && {
                  more: t('booking.board.filled', {
                    x: hoursText(filled, locale),
                    y: hoursText(available, locale),
                  }),
                })}
                value={working && available > 0 ? `${share}%` : t('booking.board.off')}
                {...(!working && { ink: theme.textMuted })}
                isFirst={index === 0}
              />
            );
          })}
        </RowsCard>
      )}
    </>
  );
}

/**
 * Whoever doesn't work today stays in the list as long as something is on their column, so a
 * booking with them isn't lost from sight. Of the blocks only the number is read, not the state;
 * states come from nextBookings, which uses the grace of the outlet.
 */
const peopleOf = (day: ShownDay, now: number) =>
  boardColumns(day, {
    date: openDayAt(day, now),
    nowMs: now,
    graceMin: 0,
    ownBusy: null,
    ownDeviceId: null,
    ownDeviceName: '',
  }).filter(({ serves, working, blocks }) => serves && (working || blocks.length > 0));

/**
 * One booking with its time, contact, services and people. The time comes in as text, because
 * writing it takes the outlet's offset from UTC, which the booking alone doesn't tell.
 */
function BookingRow({ next, time, isFirst }: { next: NextBooking; time: string; isFirst: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  const { booking, state, lateMin, services, people } = next;
  // An empty word means that there is nothing to say of the state, and its column is left out.
  const word = stateWord({ state, lateMin, ownTill: false, deviceName: '' }, t);
  // These two states get the gold ink, so that they stand out from those who are merely expected.
  const isWrong = state === 'late' || state === 'conflicted';
  return (
    <View style={[styles.row, !isFirst && [styles.next, { borderTopColor: theme.rowRule }]]}>
      <Text style={styles.time}>{time}</Text>
      <View style={styles.about}>
        <Text numberOfLines={2} style={styles.name}>
          {booking.contact_name}
        </Text>
        <MutedText numberOfLines={2} style={styles.more}>
          {[services, people].filter(Boolean).join(' · ')}
        </MutedText>
      </View>
      {word !== '' && (
        <Text style={[styles.word, { color: isWrong ? theme.tonesGold.fg : theme.textSub }]}>{word}</Text>
      )}
    </View>
  );
}

/**
 * The fixed width of the time makes the names begin on one line from row to row. With minWidth 0 a
 * long name can shrink and wrap instead of pushing the word at the end out of the row.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 52, paddingVertical: 6 },
  next: { borderTopWidth: 1 },
  time: { width: 48, fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  about: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  more: { fontSize: 12.5, lineHeight: 17 },
  word: { maxWidth: 110, fontSize: 13, lineHeight: 17, fontWeight: '700', textAlign: 'right' },
});
