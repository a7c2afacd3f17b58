/*
 * Lists what is to be done on the chosen day: the customer who is due, matters that need
 * attention, bookings waiting for a deposit, those who come next and, at the end, the cancelled
 * ones. expectedOf sorts the bookings into these groups and keeps the answer for each facts
 * object, so the banner, the count and the list agree. Rows open a paper through the schedule
 * store, while arrivals and no-shows are marked through useVisit.
 */
import { absentToday, arrivalBanner } from '@meradin/domain/booking/day/arrivals';
import { isLateBy, lateMinutes } from '@meradin/domain/booking/day/board';
import { isHoldOver, liveLinesOf } from '@meradin/domain/booking/day/types';
import { openDayAt } from '@meradin/domain/schedule/openDay';
import type { BookingAttentionRow } from '@meradin/wire/booking/bookings';
import { memo, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { ShownBooking, ShownDay } from '../../api/booking/bookingOverlay';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { Box } from '../../kit/Box';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { fixedStyle } from '../../kit/fixedStyle';
import { fmtWall } from '../../kit/format/clock';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { RowPress } from '../../kit/RowPress';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useStaying } from '../../kit/useStaying';
import { useCan } from '../../session/permissions/useCan';
import { AttentionRow } from '../attention/AttentionRow';
import { useAttention } from '../attention/useAttention';
import { startBooking } from '../newBooking/bookingDraft';
import { useMayBook } from '../useMayBook';
import { RemindButton } from '../visit/RemindButton';
import { useVisit } from '../visit/useVisit';
import { FirstStaff } from './FirstStaff';
import { openPaper } from './scheduleStore';
import { lateWord } from './stateWord';

/** Of those who come next: more than a tablet shows, and more as somebody scrolls. */
const SHOWN_ROWS = 15;

/**
 * Serves as the key of the cache below by identity. Make a new object when the time or the
 * bookings change, and hand the same one to every part that asks, or the work is done again for
 * each.
 */
export interface DayFacts {
  day: ShownDay;
  date: string;
  today: string;
  now: number;
}

interface Expected {
  /**
   * Only today has one; it is left out of next, so that the same customer isn't listed twice.
   */
  due: ShownBooking | null;
  unpaid: readonly ShownBooking[];
  next: readonly ShownBooking[];
  /** Called off, perhaps by mistake. */
  cancelled: readonly ShownBooking[];
  /**
   * Minutes after the start before a customer counts as late.
   */
  grace: number;
}

/** Several parts of the screen ask. */
const expected = new WeakMap<DayFacts, Expected>();

/** Of the day's customers: who is to be greeted, who waits for money, and who comes next. */
export function expectedOf(facts: DayFacts): Expected {
  // Changing a field inside a facts object that was already read would go unseen here. The WeakMap
  // lets an answer go together with its facts, so nothing has to be cleared.
  const found = expected.get(facts) ?? readExpected(facts);
  expected.set(facts, found);
  return found;
}

function readExpected({ day, date, today, now }: DayFacts): Expected {
  const grace = day.settings?.no_show_grace_min ?? 10;
  // Looks back over 1440 minutes, one full day, so somebody hours late can still be found.
  const due = date === today ? arrivalBanner(day, { date, now, lookBackMin: 1_440 }) : null;
  // Bookings belong to the outlet's open day that openDayAt gives, which needn't be the calendar
  // date of their start. The filter makes a new array, so the sort doesn't reorder day.bookings,
  // and the groups below inherit the order by start.
  const ofDay = day.bookings
    .filter(({ starts_at }) => openDayAt(day, Date.parse(starts_at)) === date)
    .sort((a, b) => Date.parse(a.starts_at) - Date.parse(b.starts_at));
  const unpaid = ofDay.filter(({ status }) => status === 'pending_dp');
  // Bookings in other states, such as arrived, fall into none of the groups and so leave the list.
  const next = ofDay.filter(({ id, status }) => status === 'booked' && id !== due?.booking.id);
  const cancelled = ofDay.filter(({ status }) => status === 'cancelled');
  return { due: due?.booking ?? null, unpaid, next, cancelled, grace };
}

/**
 * Each name once and lines without one skipped: Ana, Ana and an unnamed line give just Ana.
 */
const who = (booking: ShownBooking) =>
  [...new Set(liveLinesOf(booking).flatMap(({ staff_name }) => staff_name ?? []))].join(', ');
/**
 * Unlike the staff names, the same service booked twice is named twice.
 */
const what = (booking: ShownBooking) =>
  liveLinesOf(booking)
    .map(({ name }) => name)
    .join(' + ');

interface DueProps {
  facts: DayFacts;
  /**
   * Drops the line beneath and makes the name smaller.
   */
  isShort?: boolean;
}

/** Whoever is due or late, with the one button that says that they are here. Another day has nobody of this one. */
export const DueCustomer = (props: DueProps) => <DueOfDay key={props.facts.date} {...props} />;

function DueOfDay({ facts, isShort }: DueProps) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const mayManage = useCan('booking.manage');
  const { mark, busyId } = useVisit();
  // Passed on as a list of one or none, because useStaying works on lists and tells them apart by
  // id.
  const { due: first, grace } = expectedOf(facts);
  // Whoever is next must not take the place while the finger is still there.
  const [shown] = useStaying(first ? [first] : [], ({ id }) => id);
  if (!shown) return null;
  // goneAt is set once the shown customer is no longer the one due. Their banner then stays for a
  // while with its buttons disabled, so a late tap can't act on them or on whoever follows.
  const { item: due, goneAt } = shown;
  const { day, now } = facts;
  // Looked up only after they are gone, to say what happened, for instance that they arrived. It
  // is false before that and undefined if the booking isn't in the day any more; in both cases,
  // and while it is still booked, the usual time or lateness is shown.
  const became = goneAt !== null && day.bookings.find(({ id }) => id === due.id)?.status;
  const late = lateMinutes(due, now);
  // Two limits apply one after the other. With the defaults of 10 and 15, somebody 12 minutes late
  // is shown as late but still gets the reminder button, and at 20 minutes the no-show button
  // takes its place.
  const isLate = isLateBy(grace, due, now);
  // By then somebody else could have the hour.
  const isMissed = isLateBy(day.settings?.no_show_after_min ?? 15, due, now);
  const clock = fmtWall(Date.parse(due.starts_at), day.utc_offset_min, locale);
  // Without the right to manage bookings the name and time can still be read and opened, but the
  // buttons are left out.
  return (
    <View
      testID="bk-banner"
      style={[styles.first, !isShort && { borderBottomWidth: 1, borderColor: theme.rowRule }]}
    >
      <Press
        onPress={() => openPaper({ kind: 'booking', id: due.id })}
        label={due.contact_name}
        style={styles.dueName}
      >
        <Text numberOfLines={2} style={[styles.big, isShort && styles.smaller]}>
          {due.contact_name}
          <MutedText style={styles.staff}>{`  ${who(due)}`}</MutedText>
        </Text>
        <Text style={[styles.late, { color: isLate ? theme.tonesRose.fg : theme.textMuted }]}>
          {became && became !== 'booked'
            ? t(`booking.board.state.${became}`)
            : isLate
              ? lateWord(late, t)
              : t('booking.list.at', { time: clock, what: what(due) })}
        </Text>
      </Press>
      {mayManage && (
        <View style={styles.buttons}>
          {isMissed ? (
            <GhostButton
              testID="bk-no-show"
              disabled={busyId === due.id || goneAt !== null}
              onPress={() => void mark(due, { to: 'no_show' })}
            >
              {t('booking.list.noShow')}
            </GhostButton>
          ) : (
            <RemindButton booking={due} utcOffsetMin={day.utc_offset_min} />
          )}
          <PrimaryCta
            testID="bk-arrive"
            label={t('booking.list.arrived')}
            busy={busyId === due.id}
            disabled={goneAt !== null}
            onPress={() =>
              // Who serves them instead is asked there.
              absentToday(due, day, now).length > 0
                ? openPaper({ kind: 'booking', id: due.id })
                : void mark(due, { to: 'arrived' })
            }
            style={styles.grow}
          />
        </View>
      )}
    </View>
  );
}

/** How many matters wait, with whoever is late. */
export function countMatters(facts: DayFacts, attention: readonly unknown[]): number {
  // A customer who is due counts only once late. Two attention rows and one unpaid booking make 3,
  // and 4 when the due customer has passed the grace time.
  const { due, unpaid, grace } = expectedOf(facts);
  return attention.length + unpaid.length + (due && isLateBy(grace, due, facts.now) ? 1 : 0);
}

function List(props: {
  facts: DayFacts;
  /**
   * Read twice: useAttention turns them into the rows to show, and the conflicted ones also thin
   * out the list of who comes next.
   */
  attention: readonly BookingAttentionRow[];
  /** On a phone the first customer stands at the foot already. */
  hasDue?: boolean;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const mayManage = useCan('booking.manage');
  const { facts, hasDue = true } = props;
  // Grows by 15 while somebody scrolls and never shrinks here.
  const [shown, setShown] = useState(SHOWN_ROWS);
  const { day, date, today } = facts;
  const matters = useAttention(day, props.attention, today);
  // The name expected hides the module's cache inside this component; here it holds only next and
  // grace.
  const { due, unpaid, cancelled, ...expected } = expectedOf(facts);
  // Who stands above already needn't be read twice.
  const clashing = new Set(
    props.attention.flatMap((row) => (row.kind === 'conflicted' ? row.booking_id : [])),
  );
  // A booking with a conflict is already among the matters, so it is taken out of next but still
  // counted through its attention row.
  const next = expected.next.filter(({ id }) => !clashing.has(id));
  const wall = (time: string) => fmtWall(Date.parse(time), day.utc_offset_min, locale);
  // Shared by the coming and the cancelled bookings. Empty parts are dropped before joining, so a
  // booking without a staff name doesn't end in a comma.
  const rowOf = (booking: ShownBooking) => (
    <RowPress
      key={booking.id}
      testID={`bk-next-${booking.id}`}
      onPress={() => openPaper({ kind: 'booking', id: booking.id })}
      style={[styles.row, fixedStyle({ borderColor: theme.rowRule })]}
    >
      <Text style={styles.clock}>{wall(booking.starts_at)}</Text>
      <Box style={styles.grow}>
        <Text style={styles.name}>{booking.contact_name}</Text>
        <Text numberOfLines={2} style={[styles.text, fixedStyle({ color: theme.textMuted })]}>
          {[what(booking), who(booking)].filter(Boolean).join(', ')}
        </Text>
      </Box>
      <I.Chevron size={20} color={theme.textMuted} />
    </RowPress>
  );
  // Counts the rows that useAttention gives back, not the raw ones, so that the badge matches what
  // is listed.
  const count = countMatters(facts, matters);
  // Adding is offered with this right, from today on and only when the day has staff. It is a
  // plain button while somebody is due, or when the due customer is shown elsewhere, so that it
  // doesn't compete with the button for arrivals.
  const mayBook = useMayBook();
  const add = () => startBooking({ date });
  // Cancelled bookings don't count, so the sentence for an empty day can stand above a list of
  // them.
  const isQuiet = !due && count === 0 && next.length === 0;
  return (
    <View style={styles.paper}>
      <View style={styles.head}>
        <Text role="heading" aria-level={1} style={styles.title}>
          {t(count > 0 ? 'booking.list.needs' : date === today ? 'booking.list.today' : 'booking.list.day')}
        </Text>
        {count > 0 && (
          <View style={[styles.count, { backgroundColor: theme.countBadge.bg }]}>
            <Text style={[styles.countText, { color: theme.countBadge.fg }]}>{count}</Text>
          </View>
        )}
      </View>
      <ScrollView
        style={styles.scroll}
        contentContainerStyle={styles.content}
        scrollEventThrottle={50}
        onScroll={({ nativeEvent: { contentOffset, contentSize, layoutMeasurement } }) => {
          // What is still hidden beneath the visible part. With 2000 of content, 900 scrolled and
          // 600 visible, 500 remain; that is less than one screen, so 15 more rows are added
          // before the end is reached.
          const below = contentSize.height - contentOffset.y - layoutMeasurement.height;
          // Stops once all who come next are shown. Only then do the cancelled ones appear, which
          // keeps later rows from pushing in above them.
          if (below < layoutMeasurement.height && shown < next.length) setShown(shown + SHOWN_ROWS);
        }}
      >
        {hasDue && <DueCustomer facts={facts} />}
        {matters.map(({ row }) => row)}
        {unpaid.map((booking) => (
          <AttentionRow
            key={booking.id}
            testID={`bp-pending_dp-${booking.id}`}
            name={booking.contact_name}
            time={wall(booking.starts_at)}
            text={
              isHoldOver(booking, facts.now)
                ? t('booking.list.dpOver')
                : booking.hold_expires_at
                  ? t('booking.list.dpUntil', { time: wall(booking.hold_expires_at) })
                  : t('booking.board.state.pending_dp')
            }
            tone="gold"
            action={
              mayManage
                ? {
                    label: t('booking.list.takeDp'),
                    // Opens the same booking as a press on the row, but with isPaying set to ask
                    // for the deposit at once.
                    onPress: () => openPaper({ kind: 'booking', id: booking.id, isPaying: true }),
                  }
                : undefined
            }
            onOpen={() => openPaper({ kind: 'booking', id: booking.id })}
          />
        ))}
        {next.length > 0 && (
          <MutedText role="heading" aria-level={2} style={styles.group}>
            {t('booking.list.next')}
          </MutedText>
        )}
        {next.slice(0, shown).map(rowOf)}
        {isQuiet && (
          <MutedText style={styles.none}>
            {t(day.staff.length === 0 ? 'booking.list.noStaff' : 'booking.list.empty')}
          </MutedText>
        )}
        {day.staff.length === 0 && <FirstStaff />}
        {shown >= next.length && cancelled.length > 0 && (
          <>
            <MutedText role="heading" aria-level={2} style={styles.group}>
              {t('booking.board.state.cancelled')}
            </MutedText>
            {cancelled.map(rowOf)}
          </>
        )}
      </ScrollView>
      {mayBook &&
        date >= today &&
        day.staff.length > 0 &&
        (due || !hasDue ? (
          <GhostButton testID="bk-new" icon={I.Plus} onPress={add} style={styles.add}>
            {t('booking.list.add')}
          </GhostButton>
        ) : (
          <PrimaryCta testID="bk-new" icon={I.Plus} label={t('booking.list.add')} onPress={add} />
        ))}
    </View>
  );
}

/** What has to be done next, beside the day. */
export const ListPaper = memo(List);

/**
 * The paper and its scroll view need minHeight 0 to shrink within their parent; without it a long
 * list could push the button below out of view.
 */
const styles = StyleSheet.create({
  paper: { flex: 1, minHeight: 0, gap: 8 },
  head: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { fontSize: 18, lineHeight: 22, fontWeight: '700' },
  count: { minWidth: 22, height: 22, borderRadius: 11, paddingHorizontal: 7, justifyContent: 'center' },
  countText: { fontSize: 13, lineHeight: 18, fontWeight: '700', textAlign: 'center' },
  scroll: { flex: 1, minHeight: 0 },
  content: { paddingBottom: 16 },
  first: { gap: 12, paddingBottom: 16 },
  dueName: { minHeight: 44 },
  big: { fontSize: 22, lineHeight: 28, fontWeight: '700' },
  smaller: { fontSize: 18, lineHeight: 23 },
  staff: { fontSize: 14, fontWeight: '500' },
  late: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  buttons: { flexDirection: 'row', gap: 8 },
  grow: { flex: 1, minWidth: 0 },
  group: { paddingTop: 16, paddingBottom: 2, fontSize: 13, lineHeight: 18, fontWeight: '600' },
  row: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12, borderBottomWidth: 1 },
  clock: { minWidth: 44, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  text: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  none: { paddingVertical: 32, fontSize: 15, lineHeight: 21, textAlign: 'center' },
  add: { minHeight: 52 },
});
