/*
 * Lays out one day as a vertical list, a group for each staff column, with rows for the blocks and
 * for the free stretches between them. `agendaGroups` works out the entries from the day and the
 * columns; `Group` draws a block as a `BlockRow` and a gap as a `GapRow`, the latter only for
 * somebody who may book. Nothing is handed back to the caller: a tap on a block opens its paper
 * through `openPaper`, and a tap on a gap begins a draft through `startBooking`.
 */
import { type AgendaGroup, agendaGroups } from '@meradin/domain/booking/day/agenda';
import type { BoardColumn, BookingBlock } from '@meradin/domain/booking/day/board';
import { memo, useDeferredValue } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { Box } from '../../kit/Box';
import { fixedStyle } from '../../kit/fixedStyle';
import { clockOfMinute, fmtWall } from '../../kit/format/clock';
import { I } from '../../kit/icons/I';
import { RowPress } from '../../kit/RowPress';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { startBooking } from '../newBooking/bookingDraft';
import { useMayBook } from '../useMayBook';
import { blockLook } from './blockLook';
import { ColumnHead } from './ColumnHead';
import type { DayFacts } from './ListPaper';
import { openPaper } from './scheduleStore';
import { dpWord, stateWord } from './stateWord';

/** More than any phone shows at once. */
const SEEN_ROWS = 20;

/** The day as a list for each person, where there is no room for columns. */
export function Agenda({ facts, columns }: { facts: DayFacts; columns: readonly BoardColumn[] }) {
  const { day, date, today, now } = facts;
  const stepMin = day.settings?.slot_step_min ?? 15;
  const groups = agendaGroups(day, columns, { date, today, nowMs: now, stepMin });
  // Whoever comes first in the list stands there at once, the others follow.
  const isWhole = useDeferredValue(date, '') === date;
  // Rows are counted before a group is added, so the group that crosses the limit is still drawn
  // whole. With groups of 12, 10 and 5 entries the counts are 0, 12 and 22: the first two are
  // kept, the third waits. The counter never falls, so what is kept is an unbroken run from the
  // top, and this needs `filter` to go through the groups in order.
  let rows = 0;
  const seen = groups.filter(({ entries }) => {
    const isSeen = rows < SEEN_ROWS;
    rows += entries.length;
    return isSeen;
  });
  // On the first render and after a change of day the deferred date lags behind, so the short list
  // is drawn first and the whole one in a second, less urgent render. A new minute leaves the date
  // as it is, and the list stays whole.
  return (isWhole ? groups : seen).map((group) => (
    <Group key={group.column.staffId} group={group} date={date} utcOffsetMin={day.utc_offset_min} />
  ));
}

/**
 * Without the right to book a gap yields `false`, which React does not draw. Gaps are keyed by
 * their start, so two gaps of one person must not begin at the same minute.
 */
function Group({ group, date, utcOffsetMin }: { group: AgendaGroup; date: string; utcOffsetMin: number }) {
  const { column, entries } = group;
  const { staffId, name } = column;
  const mayBook = useMayBook();
  return (
    <View testID={`bk-ph-group-${staffId}`} style={styles.group}>
      <ColumnHead column={column} width={Number.POSITIVE_INFINITY} hasBar={false} />
      {entries.map((entry) =>
        entry.kind === 'block' ? (
          <BlockRow key={entry.block.key} block={entry.block} utcOffsetMin={utcOffsetMin} />
        ) : (
          mayBook && (
            <GapRow
              key={`gap ${entry.fromMin}`}
              date={date}
              staffId={staffId}
              name={name}
              fromMin={entry.fromMin}
              toMin={entry.toMin}
            />
          )
        ),
      )}
    </View>
  );
}

/** When somebody is free: a tap books them. */
const GapRow = memo(function GapRow(props: {
  /**
   * All of these are strings or numbers, so `memo` finds them equal when the groups are worked out
   * anew and skips the row.
   */
  date: string;
  staffId: string;
  name: string;
  /**
   * Minutes since the date's midnight; they may run past 1,440 into the next morning.
   */
  fromMin: number;
  toMin: number;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { date, staffId, fromMin, toMin } = props;
  // Only the text is wrapped round midnight: 1,470 % 1,440 = 30, half past twelve. The draft gets
  // the full 1,470 together with `date`, so it stays with the evening it belongs to.
  const text = t('booking.phone.gap', {
    from: clockOfMinute(fromMin % 1_440, locale),
    to: clockOfMinute(toMin % 1_440, locale),
  });
  return (
    <RowPress
      testID={`bk-ph-gap-${staffId}-${fromMin}`}
      label={`${text}, ${props.name}`}
      onPress={() => startBooking({ date, staffId, startMin: fromMin })}
      style={[styles.row, styles.gap, fixedStyle({ backgroundColor: theme.schedule.rest })]}
    >
      <I.Plus size={16} color={theme.textSub} />
      <Text style={[styles.gapText, fixedStyle({ color: theme.textSub })]}>{text}</Text>
    </RowPress>
  );
});

/**
 * A block without a `bookingId` has no paper to open, so its row is disabled and has no test ID.
 * `memo` compares the block by identity: one that is built anew is drawn anew.
 */
const BlockRow = memo(function BlockRow(props: { block: BookingBlock; utcOffsetMin: number }) {
  const { block, utcOffsetMin } = props;
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { bookingId, state } = block;
  const look = blockLook(state, theme);
  // The minutes stand at the foot.
  const word = state === 'late' ? t('booking.board.state.late') : stateWord(block, t);
  const clock = fmtWall(block.fromMs, utcOffsetMin, locale);
  // An unnamed block goes by its state word; the word at the right is then left out, as it would
  // say the same again.
  const name = block.name || word;
  const services = block.services.filter(Boolean).join(' + ');
  const guests = block.guests > 1 ? t('booking.board.guests', { n: block.guests }) : '';
  const dp = dpWord(block, t);
  // Empty parts are dropped before joining, so no dot stands without text on both sides. If
  // nothing is left, the result is '' and the line is not drawn.
  const what = [block.assistant && t('booking.board.assistant'), services, guests]
    .filter(Boolean)
    .join(' · ');
  return (
    <RowPress
      testID={bookingId ? `bk-ph-block-${bookingId}${block.assistant ? '-asisten' : ''}` : undefined}
      label={[clock, name, what, word, dp].filter(Boolean).join(', ')}
      disabled={!bookingId}
      onPress={() => bookingId && openPaper({ kind: 'booking', id: bookingId })}
      style={[
        styles.row,
        fixedStyle({ backgroundColor: look.bg, boxShadow: look.isRaised ? theme.liftShadow : undefined }),
      ]}
    >
      <Text style={styles.clock}>{clock}</Text>
      <Box style={styles.grow}>
        <Text numberOfLines={2} style={[styles.name, fixedStyle({ color: look.title })]}>
          {block.confirmed ? `✓ ${name}` : name}
        </Text>
        {what !== '' && <Text style={[styles.what, fixedStyle({ color: look.text })]}>{what}</Text>}
        {dp !== '' && <Text style={[styles.what, fixedStyle({ color: look.text })]}>{dp}</Text>}
      </Box>
      {word !== '' && word !== name && (
        <Text style={[styles.word, fixedStyle({ color: look.text })]}>{word}</Text>
      )}
    </RowPress>
  );
});

/**
 * `gap` comes after `row` in the style array, so its 44 replaces the 60 as the least height.
 */
const styles = StyleSheet.create({
  group: { gap: 4, paddingBottom: 12 },
  row: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingVertical: 8,
    paddingHorizontal: 12,
    borderRadius: 16,
  },
  gap: { minHeight: 44 },
  gapText: { fontSize: 14, lineHeight: 20, fontWeight: '500' },
  clock: { minWidth: 44, fontSize: 15, lineHeight: 20, fontWeight: '700' },
  grow: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 19, fontWeight: '600' },
  what: { fontSize: 13, lineHeight: 18 },
  word: { maxWidth: 120, fontSize: 13, lineHeight: 17, fontWeight: '700', textAlign: 'right' },
});
