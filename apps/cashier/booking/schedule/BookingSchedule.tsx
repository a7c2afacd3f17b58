/*
 * Puts the booking screen together: it settles which day is shown, loads it and hands the same
 * facts to the columns, to the planning and to the paper. A phone gets an `Agenda` with a foot
 * that opens; a wider screen gets a `DayGrid` with the paper beside or below it. The date, the
 * kind of paper and whether the list is open live in `scheduleStore`, and what is being typed
 * lives in the booking draft, so the callbacks change the screen by writing there. From the grid,
 * `place` changes a move or a draft, and `lift` begins a move.
 */
import { type BookingBlock, boardWindow } from '@meradin/domain/booking/day/board';
import { localMidnight } from '@meradin/domain/booking/dayWindow';
import { addDays } from '@meradin/domain/schedule/businessDay';
import { type ReactNode, useCallback, useDeferredValue, useLayoutEffect, useMemo } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { BOOKING_DAY_RANGE } from '../../api/booking/bookings';
import { currentStatus } from '../../api/online/onlineStatus';
import { outletDayAt, outletUtcOffsetMin } from '../../api/outlet/outlets';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { LoadFrame } from '../../kit/load/LoadFrame';
import { LoadStatusLine } from '../../kit/load/LoadStatusLine';
import { Press } from '../../kit/Press';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { useWayBack } from '../../kit/settings/subPage';
import { Tray } from '../../kit/Tray';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { useCan } from '../../session/permissions/useCan';
import { InTopBar, useHasLongBar } from '../../shell/tablet/InTopBar';
import { useMinuteNow } from '../../sync/useMinuteNow';
import { useAttention } from '../attention/useAttention';
import { draftInHand, startBooking, useBookingDraft } from '../newBooking/bookingDraft';
import { useMayBook } from '../useMayBook';
import { Agenda } from './Agenda';
import { DateTabs } from './DateTabs';
import { DayGrid } from './DayGrid';
import { countMatters, type DayFacts, DueCustomer, expectedOf } from './ListPaper';
import { SchedulePaper } from './SchedulePaper';
import { beginDay, openPaper, schedule, toggleList, useSchedule } from './scheduleStore';
import { useBookingBoard } from './useBookingBoard';
import { useChosenBooking } from './useChosenBooking';
import { useColumns } from './useColumns';
import { usePlanned } from './usePlanned';

/**
 * Width of the paper beside the day. As that layout begins at 900, at least 500 is left for the
 * day.
 */
const PAPER = 400;
/** A tablet that is held upright has the paper below the day. */
const BESIDE_FROM = 900;
/**
 * The states in which a long press may pick a booking up; `lift` turns down all others, such as
 * 'walkin'.
 */
const CAN_MOVE = ['booked', 'late', 'conflicted'];
const NO_HOURS = { fromMin: 0, toMin: 0 };

/** The appointments of an outlet: the day of everybody who serves, and beside it what has to be done. */
export function BookingSchedule() {
  const t = useT();
  const toast = useToast();
  const theme = useThemeOnly();
  const isPhone = useIsPhone();
  const { width } = useWindowDimensions();
  const isBeside = width >= BESIDE_FROM;
  const hasLongBar = useHasLongBar();
  const mayManage = useCan('booking.manage');
  const mayBook = useMayBook();
  const outletId = useTillPairing()?.outletId ?? '';
  const now = useMinuteNow(true);
  const offset = outletUtcOffsetMin(outletId);
  const today = outletDayAt(outletId, now);
  const { date: picked, paper, isOpen, chosenOn } = useSchedule();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the next day, and whoever else comes, begins with today.
  useLayoutEffect(beginDay, [today, chosenOn]);
  // As long as nobody has picked a day, the screen follows `today` and changes over by itself when
  // the outlet's day does.
  const date = picked ?? today;
  // Days near today are all asked for from today on, so going from one to another leaves the
  // request as it is. A past day, or one beyond the range, is asked for from itself. Were the
  // range 7 and today 2026-12-24, the last near day would be 2026-12-30, hence the - 1. Comparing
  // the texts works because year, month and day stand in that order.
  const isNear = today <= date && date <= addDays(today, BOOKING_DAY_RANGE - 1);
  const { day, attention, credits, state, savedAt, reload } = useBookingBoard(outletId, {
    from: isNear ? today : date,
  });
  // Null until a day has been loaded; the agenda, the paper and the foot wait for it. `now` is
  // part of it, so there is a new object whenever the minute changes.
  const facts = useMemo<DayFacts | null>(
    () => (day ? { day, date, today, now } : null),
    [day, date, today, now],
  );
  const columns = useColumns(facts);

  // A booking that is being moved counts as open too, so it stays chosen while a new time is
  // looked for.
  const openId = paper.kind === 'booking' || paper.kind === 'move' ? paper.id : null;
  const chosen = useChosenBooking(outletId, openId, day);
  const { plan, move, ...planned } = usePlanned(facts, columns, { date, today, now, opened: chosen.booking });
  // The hours to choose from come first; where they lie in everybody's day follows.
  const free = useDeferredValue(planned.free);
  // `plan` and `move` reach the paper without this delay, so for a moment the grid may still show
  // earlier ghosts than the paper does.
  const ghosts = useDeferredValue(planned.ghosts);
  // What a tapped time does depends on the paper. During a move it only gives the move another
  // person and start. While a new booking is being typed it keeps the guests and changes day, time
  // and person. Otherwise it begins a new booking. Without the right to book, only the first of
  // these works.
  const place = useCallback(
    (staffId: string, startMin: number) => {
      // Read at the moment of the tap. Taken from the render instead, the paper would have to be a
      // dependency, and the grid would get a new function each time it changes.
      const { paper } = schedule.get();
      if (paper.kind === 'move') openPaper({ ...paper, staffId, startMin });
      if (!mayBook || paper.kind === 'move') return;
      const shownDate = schedule.get().date ?? today;
      // Here `now` is the draft, not the time. A draft counts only while its paper is the open
      // one, so a tap made from another paper takes no guests over.
      const now = paper.kind === 'new' ? draftInHand() : null;
      // The first service goes to whoever's time was tapped, with all others that were with the same person.
      const first = now?.guests[0]?.lines[0]?.staffId;
      // Only the first guest's lines change hands, and only those that were with the same person
      // as the first line. Lines with A, B, A become C, B, C when C's column is tapped. If the
      // first line has nobody yet, all of that guest's lines without a person go to C.
      const guests = now?.guests.map((guest, at) =>
        at === 0
          ? {
              ...guest,
              lines: guest.lines.map((line) => (line.staffId === first ? { ...line, staffId } : line)),
            }
          : guest,
      );
      // Without a draft the spread adds nothing, so the `guests` key is absent rather than
      // undefined.
      startBooking({ date: shownDate, startMin, staffId, anyHour: false, ...(guests && { guests }) });
    },
    [mayBook, today],
  );
  // Depends on nothing, so the grid gets the same function for as long as the screen stands.
  const open = useCallback((id: string) => openPaper({ kind: 'booking', id }), []);
  // Tells whether a move has begun: false without a booking, without the right to manage, in a
  // state that cannot be moved, or offline, where a toast gives the reason.
  const lift = useCallback(
    ({ bookingId, state }: BookingBlock) => {
      if (!bookingId || !mayManage || !CAN_MOVE.includes(state)) return false;
      // Asked at the press itself, as the connection may have changed since the last render.
      const isOffline = currentStatus() === 'offline';
      if (isOffline) toast.show(t('booking.board.moveOffline'), { wrap: true });
      else openPaper({ kind: 'move', id: bookingId });
      return !isOffline;
    },
    [mayManage, toast, t],
  );

  const blocks = columns.flatMap((column) => column.blocks);
  // Before a day is loaded both ends are 0. The grid is not drawn then, but the hooks below still
  // have to run with something.
  const { fromMin, toMin } = day ? boardWindow(day, date, blocks) : NO_HOURS;
  // Walk-ins count for the hours that are drawn, but not for `opensMin`, which is worked out from
  // these blocks alone.
  const booked = blocks.filter(({ state }) => state !== 'walkin');
  // Kept, or every column would be drawn anew each minute.
  const window = useMemo(() => ({ fromMin, toMin }), [fromMin, toMin]);

  // What was typed may have been dropped elsewhere: then there is only the list.
  const isTyping = useBookingDraft() !== null;
  // Only an opened paper other than the list takes the whole phone. If the draft is gone while the
  // paper still says 'new', the agenda and its foot come back instead of an empty form.
  const isPage = isPhone && isOpen && paper.kind !== 'list' && (paper.kind !== 'new' || isTyping);
  // Hooks cannot be called conditionally, so the last argument switches this one on: only for the
  // list opened above the agenda, not for a page.
  useWayBack('jadwal', toggleList, isPhone && isOpen && !isPage);
  // Built once and put in one of three places: inside the page, above the agenda, or in the top
  // bar of a tablet.
  const tabs = (
    <DateTabs
      onPaper={isPage}
      day={day}
      date={date}
      today={today}
      isPhone={isPhone}
      count={isPhone ? 8 : hasLongBar ? 5 : 4}
    />
  );
  // Only a page carries the tabs itself, because the day with its own tabs is not drawn then. What
  // is due is left to the foot on a phone, hence `hasDue`.
  const sheet = facts && (
    <SchedulePaper
      outletId={outletId}
      facts={facts}
      chosen={chosen}
      plan={plan}
      move={move}
      days={isPage && tabs}
      attention={attention}
      credits={credits}
      hasDue={!isPhone}
    />
  );

  if (isPhone) {
    if (isPage && facts)
      return <View style={[styles.page, { backgroundColor: theme.surface }]}>{sheet}</View>;
    // The foot gets the same sheet as its list and shows it only while it is open, so on a phone
    // the paper is never drawn twice.
    return (
      <View style={styles.phone}>
        <Tray isPadded>
          {tabs}
          <LoadFrame
            testID="bk-board"
            state={state}
            savedAt={savedAt}
            onRetry={reload}
            skeleton={<SkeletonRows rows={5} height={60} />}
            style={styles.grow}
          >
            <ScrollView style={styles.grow} contentContainerStyle={styles.agenda}>
              {facts && <Agenda facts={facts} columns={columns} />}
            </ScrollView>
          </LoadFrame>
        </Tray>
        {facts && <Foot facts={facts} attention={attention} isOpen={isOpen} list={sheet} />}
      </View>
    );
  }

  // The status line stands apart from the frame, whose own is switched off so that it does not
  // appear twice; it gets padding only when there is something to say. `nowMs` is null on every
  // day but today, as the present lies on no other.
  return (
    <View style={[styles.tablet, !isBeside && styles.upright]}>
      <Tray>
        <InTopBar isLong={!isBeside}>
          <View style={!hasLongBar && !isBeside && styles.tabs}>{tabs}</View>
        </InTopBar>
        <View style={state.kind === 'data' && (state.offline || state.refreshFailed) && styles.fresh}>
          <LoadStatusLine testID="bk-board" state={state} savedAt={savedAt} onRetry={reload} />
        </View>
        <LoadFrame
          testID="bk-board"
          state={state}
          statusLine={false}
          onRetry={reload}
          skeleton={<SkeletonRows rows={6} height={96} />}
          style={styles.grow}
        >
          {day && (
            <DayGrid
              columns={columns}
              window={window}
              opensMin={boardWindow(day, date, booked).fromMin}
              midnightMs={localMidnight(date, offset)}
              utcOffsetMin={offset}
              stepMin={day.settings?.slot_step_min ?? 15}
              nowMs={date === today ? now : null}
              openId={openId}
              free={free}
              ghosts={ghosts}
              onOpen={open}
              onPlace={place}
              onLift={lift}
            />
          )}
        </LoadFrame>
      </Tray>
      <View
        style={
          isBeside
            ? styles.side
            : [styles.below, paper.kind !== 'list' && styles.busy, { backgroundColor: theme.surface }]
        }
      >
        {sheet}
      </View>
    </View>
  );
}

/** The paper of a phone: who comes now stays in sight, the rest opens above it. */
function Foot(props: {
  facts: DayFacts;
  /**
   * Has to suit both functions, so it is the intersection of their second parameters and changes
   * along with them.
   */
  attention: Parameters<typeof countMatters>[1] & Parameters<typeof useAttention>[1];
  isOpen: boolean;
  list: ReactNode;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { facts, isOpen } = props;
  const matters = useAttention(facts.day, props.attention, facts.today);
  const { due } = expectedOf(facts);
  // One count serves the label, the text and the badge. While the foot is closed, 0 gives
  // 'booking.list.next' without a badge, and 3 gives 'booking.list.needs' with a 3 beside it.
  const count = countMatters(facts, matters);
  const mayBook = useMayBook();
  // The button for a new booking goes away while the list is open and on days before today; today
  // itself still has it.
  return (
    <View
      style={[
        styles.foot,
        isOpen && styles.openFoot,
        { backgroundColor: theme.surface, boxShadow: theme.sheetShadow },
      ]}
    >
      <View style={styles.footHead}>
        <View style={styles.grow0}>{due ? <DueCustomer facts={facts} isShort /> : null}</View>
      </View>
      {isOpen && <View style={styles.grow}>{props.list}</View>}
      <View style={styles.footButtons}>
        <Press
          testID="bk-list"
          expanded={isOpen}
          label={t(isOpen ? 'booking.list.close' : 'booking.list.open', { n: count })}
          onPress={toggleList}
          style={styles.toggle}
        >
          <Text style={styles.toggleText}>
            {t(isOpen ? 'booking.list.close' : count > 0 ? 'booking.list.needs' : 'booking.list.next')}
          </Text>
          {count > 0 && !isOpen && (
            <View style={[styles.count, { backgroundColor: theme.countBadge.bg }]}>
              <Text style={[styles.countText, { color: theme.countBadge.fg }]}>{count}</Text>
            </View>
          )}
          {isOpen ? (
            <I.ChevronD size={20} color={theme.textSub} />
          ) : (
            <I.ChevronU size={20} color={theme.textSub} />
          )}
        </Press>
        {mayBook && !isOpen && facts.date >= facts.today && (
          <Press
            testID="bk-new"
            label={t('booking.list.add')}
            onPress={() => startBooking({ date: facts.date })}
            style={[styles.addButton, { borderColor: theme.chipBorder }]}
          >
            <I.Plus size={18} color={theme.textSub} />
            <Text style={styles.toggleText}>{t('booking.list.add')}</Text>
          </Press>
        )}
      </View>
    </View>
  );
}

/**
 * `busy` follows `below` in the style array, so any paper but the list raises the lower part from
 * 44% to 56%. `minHeight: 0` lets a flex child become smaller than its content, so that the list
 * scrolls instead of pushing the foot out of sight.
 */
const styles = StyleSheet.create({
  tablet: { flex: 1, minHeight: 0, flexDirection: 'row' },
  fresh: { paddingTop: 12, paddingHorizontal: 16 },
  upright: { flexDirection: 'column' },
  tabs: { paddingTop: 12, paddingHorizontal: 16 },
  side: { width: PAPER, paddingTop: 8, paddingHorizontal: 16, paddingBottom: 12 },
  below: { height: '44%', paddingTop: 8, paddingHorizontal: 16, paddingBottom: 12 },
  busy: { height: '56%' },
  grow: { flex: 1, minHeight: 0 },
  grow0: { flex: 1, minWidth: 0 },
  page: { flex: 1, minHeight: 0, paddingHorizontal: 16, paddingBottom: 12 },
  phone: { flex: 1, minHeight: 0 },
  agenda: { gap: 4, paddingBottom: 24 },
  foot: { paddingTop: 12, paddingHorizontal: 16, borderTopLeftRadius: 22, borderTopRightRadius: 22 },
  openFoot: { flex: 4, minHeight: 0 },
  footHead: { flexDirection: 'row' },
  footButtons: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 52 },
  toggle: { flex: 1, minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  toggleText: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  count: { minWidth: 22, height: 22, borderRadius: 11, paddingHorizontal: 7, justifyContent: 'center' },
  countText: { fontSize: 13, lineHeight: 18, fontWeight: '700', textAlign: 'center' },
  addButton: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 16,
    borderWidth: 1.5,
    borderRadius: 14,
  },
});
