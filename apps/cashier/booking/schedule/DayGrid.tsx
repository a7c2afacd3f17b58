/*
 * Draws the day as a board: hours down the left, heads across the top and a column for each
 * person, everything placed by its minutes times BOARD_PX_PER_MIN. The frame is measured first,
 * since its width decides the columns and whether they scroll sideways, and its height how many
 * minutes are seen at once. A newly shown date is drawn in two passes, first the visible part and
 * then the whole. While a booking is lifted, useCarry's state holds both scroll views still, and
 * its onCarry is wired to onPlace.
 */
import type { BoardColumn, BookingBlock } from '@meradin/domain/booking/day/board';
import {
  memo,
  type ReactNode,
  useCallback,
  useDeferredValue,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useLocale } from '../../i18n/I18nProvider';
import { Box } from '../../kit/Box';
import { fixedStyle } from '../../kit/fixedStyle';
import { clockOfMinute, fmtWall } from '../../kit/format/clock';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { beginningOf } from './beginning';
import { BOARD_PX_PER_MIN, COLUMN_GAP, columnWidth, GUTTER } from './boardSize';
import { ColumnHead } from './ColumnHead';
import { type FreeStretch, type GhostBlock, StaffColumn } from './StaffColumn';
import { useCarry } from './useCarry';

export interface DayGridProps {
  columns: readonly BoardColumn[];
  /**
   * Counted from midnightMs and allowed to run past 1440, as the labels wrap round by a day. Hours
   * are stepped from fromMin, so it should fall on a full hour for the labels to do so.
   */
  window: { fromMin: number; toMin: number };
  /** When the outlet opens or its first customer is booked. */
  opensMin: number;
  /**
   * The instant that minute 0 of the board stands for; a change of it is also what marks another
   * date for scrolling and for the two passes.
   */
  midnightMs: number;
  utcOffsetMin: number;
  /** How far apart bookings begin. */
  stepMin: number;
  /** Null on other days than today. */
  nowMs: number | null;
  /**
   * Passed only to the column that holds this booking, the others get null, so opening one leaves
   * the props of unrelated columns as they were.
   */
  openId: string | null;
  /** By whom; null while no hour is being chosen. */
  free: ReadonlyMap<string, readonly FreeStretch[]> | null;
  /**
   * Keyed by staffId, like free; a person without an entry has none.
   */
  ghosts: ReadonlyMap<string, readonly GhostBlock[]>;
  onOpen: (bookingId: string) => void;
  onPlace: (staffId: string, minute: number) => void;
  /** Answers whether it may go elsewhere. */
  onLift: (block: BookingBlock) => boolean;
}

/**
 * One shared list, so that a column without entries gets the same reference at every drawing. For
 * free it also keeps two cases apart: null means that no hour is being chosen, an empty list that
 * this person has none to offer.
 */
const NONE: readonly never[] = [];
const PAD = 16;
/** Above the first hour, so that its label isn't cut. */
const TOP = 8;
/**
 * Height of the strip of heads. It is also taken off the measured frame to learn how much of the
 * day is visible, so the two must stay equal.
 */
const HEADS = 64;

function Grid(props: DayGridProps) {
  const { columns, window, opensMin, midnightMs, utcOffsetMin, stepMin, nowMs, ...rest } = props;
  // What remains in on is onOpen, onPlace and onLift, and it is spread into every StaffColumn. A
  // prop added to DayGridProps and not taken out here would travel there too.
  const { openId, free, ghosts, ...on } = rest;
  const theme = useThemeOnly();
  const locale = useLocale();
  const frame = useRef<View>(null);
  // Null until measured; heads and columns wait for it, while the hours can be drawn without it.
  const [room, setRoom] = useState<{ width: number; height: number } | null>(null);
  // Measured before the first picture, which then has everybody in the right width.
  useLayoutEffect(() => {
    const { width = 0, height = 0 } = frame.current?.getBoundingClientRect() ?? {};
    // Rounded just as in onLayout, so that the first layout event with the same width finds
    // nothing to change.
    setRoom({ width: Math.round(width), height });
  }, []);
  const heads = useRef<ScrollView>(null);
  const inner = (room?.width ?? 0) - GUTTER - PAD;
  // The columns fill the room, or more than the room if columnWidth asks for it. Were it to answer
  // 220 for five columns in 900, the width would be 1100 and the board would scroll sideways.
  // Otherwise Math.max hands back inner itself, which is why the comparison in fits can be exact.
  const width = Math.max(inner, columns.length * columnWidth(inner, columns.length));
  const fits = width === inner;
  const height = (window.toMin - window.fromMin) * BOARD_PX_PER_MIN;
  // One more label than there are hours, for the closing line: 540 to 1320 is 13 hours and gives
  // 14 labels, from 9 to 22.
  const hours = Array.from(
    { length: (window.toMin - window.fromMin) / 60 + 1 },
    (_, at) => window.fromMin + at * 60,
  );
  // Carries fractions of a minute, so the line of now moves between whole minutes too.
  const nowMin = nowMs === null ? null : (nowMs - midnightMs) / 60_000;
  const isNowDrawn = nowMin !== null && nowMin >= window.fromMin && nowMin <= window.toMin;

  /** The hour steps aside for the clock that stands next to it. */
  const besideNow = (minute: number): number => {
    // Pixels from the clock to this hour, negative above it. An hour 5 below is pushed 14 further
    // down and one 5 above 14 further up, so both end 19 away; an exact hit goes down by 19.
    // Without a clock the distance is set to NOW_ROOM itself, which gives no shift.
    const away = nowMin === null ? NOW_ROOM : (minute - nowMin) * BOARD_PX_PER_MIN;
    return Math.abs(away) < NOW_ROOM ? (away < 0 ? -1 : 1) * (NOW_ROOM - Math.abs(away)) : 0;
  };

  // The width told here is a column's share of the whole board, gap included, unlike the one given
  // to ColumnHead. Math.max guards a board without columns against a division by zero.
  const carry = useCarry({
    staffIds: columns.map(({ staffId }) => staffId),
    columnWidth: width / Math.max(1, columns.length),
    stepMin,
    midnightMs,
    window,
    onCarry: on.onPlace,
  });
  const { onLift } = on;
  const { lift } = carry;
  const liftBlock = useCallback(
    (block: BookingBlock, staffId: string) => {
      // The parent is asked first; if it refuses, the carrying never begins.
      if (onLift(block)) lift(block, staffId);
    },
    [onLift, lift],
  );

  const scroll = useRef<ScrollView>(null);
  // The minutes that fit below the heads. Negative until the frame is measured, when no column is
  // drawn yet.
  const seenMin = ((room?.height ?? 0) - HEADS) / BOARD_PX_PER_MIN;
  const startMin = beginningOf({ window, opensMin, nowMin, seenMin });
  // The ref lets the effect below read the latest beginning without depending on it. As a
  // dependency, the beginning could change as the clock moves on and pull the board away from
  // where somebody has scrolled.
  const start = useRef(startMin);
  start.current = startMin;
  // biome-ignore lint/correctness/useExhaustiveDependencies: each date begins where the eye looks for it.
  useEffect(() => {
    // TOP is left out on purpose of the label: the beginning stands 8 below the upper edge, and
    // its hour isn't cut.
    const y = (start.current - window.fromMin) * BOARD_PX_PER_MIN;
    scroll.current?.scrollTo({ y, animated: false });
  }, [midnightMs, room !== null]);

  // A day stands there at once as far as it is seen. The rest of it follows, and lets every tap go first.
  const isWhole = useDeferredValue(midnightMs, 0) === midnightMs;
  // Null tells a column to draw everything; otherwise it is given the stretch that is visible
  // after the first scroll.
  const seen = useMemo(
    () => (isWhole ? null : { fromMin: startMin, toMin: startMin + seenMin }),
    [isWhole, startMin, seenMin],
  );
  // In the first pass the columns beyond the right edge are only empty places of the same flex, so
  // nothing shifts when they fill. With 900 visible of 1200 and eight columns, six are drawn.
  const seenColumns = isWhole ? columns.length : Math.ceil((inner / width) * columns.length);

  // The heads lie outside both moving scroll views and can't be scrolled by hand, so they are
  // moved along from here to stay above their columns.
  const sideways = (children: ReactNode) =>
    fits ? (
      children
    ) : (
      <ScrollView
        horizontal
        scrollEnabled={!carry.isLifted}
        showsHorizontalScrollIndicator
        scrollEventThrottle={16}
        onScroll={({ nativeEvent }) =>
          heads.current?.scrollTo({ x: nativeEvent.contentOffset.x, animated: false })
        }
      >
        {children}
      </ScrollView>
    );

  return (
    <View
      ref={frame}
      style={styles.day}
      onLayout={({ nativeEvent: { layout } }) =>
        setRoom((now) => {
          const width = Math.round(layout.width);
          // Returning the same object spares a new drawing. Only a new width replaces it, and the
          // height is taken over together with that.
          return now?.width === width ? now : { width, height: layout.height };
        })
      }
    >
      <View style={styles.heads}>
        <ScrollView ref={heads} horizontal scrollEnabled={false} showsHorizontalScrollIndicator={false}>
          <View style={[styles.row, { width }]}>
            {room &&
              columns.map((column) => (
                <ColumnHead
                  key={column.staffId}
                  column={column}
                  width={width / columns.length - COLUMN_GAP}
                />
              ))}
          </View>
        </ScrollView>
      </View>
      <ScrollView
        ref={scroll}
        scrollEnabled={!carry.isLifted}
        style={styles.scroll}
        contentContainerStyle={{ height: height + 2 * TOP }}
      >
        {hours.map((minute) => (
          <Box
            key={minute}
            style={[styles.rule, fixedStyle({ top: TOP + (minute - window.fromMin) * BOARD_PX_PER_MIN })]}
          >
            <Text style={[styles.hour, fixedStyle({ color: theme.textSub, top: besideNow(minute) })]}>
              {clockOfMinute(minute % 1_440, locale)}
            </Text>
            <Box style={[styles.line, fixedStyle({ backgroundColor: theme.schedule.rule })]} />
          </Box>
        ))}
        {isNowDrawn && nowMs !== null && (
          <View
            pointerEvents="none"
            testID="bk-now"
            style={[styles.rule, { top: TOP + (nowMin - window.fromMin) * BOARD_PX_PER_MIN }]}
          >
            <View style={[styles.now, { backgroundColor: theme.text }]}>
              <Text style={[styles.nowText, { color: theme.surface }]}>
                {fmtWall(nowMs, utcOffsetMin, locale)}
              </Text>
            </View>
            <View style={[styles.nowLine, { backgroundColor: theme.text }]} />
          </View>
        )}
        <View style={[styles.columns, { height }]}>
          {room &&
            sideways(
              <View {...carry.handlers} style={[styles.row, { width, height }]}>
                {columns.map((column, at) =>
                  at < seenColumns ? (
                    <StaffColumn
                      key={column.staffId}
                      {...on}
                      onLift={liftBlock}
                      column={column}
                      window={window}
                      midnightMs={midnightMs}
                      utcOffsetMin={utcOffsetMin}
                      seen={seen}
                      openId={column.blocks.some(({ bookingId }) => bookingId === openId) ? openId : null}
                      free={free && (free.get(column.staffId) ?? NONE)}
                      ghosts={ghosts.get(column.staffId) ?? NONE}
                    />
                  ) : (
                    <View key={column.staffId} style={styles.unseen} />
                  ),
                )}
              </View>,
            )}
        </View>
      </ScrollView>
    </View>
  );
}

/** Half of the clock's height, and half of an hour's. */
const NOW_ROOM = 19;

/**
 * The day of everybody who serves: a column each, time running down. Not drawn anew while somebody only types beside it.
 */
export const DayGrid = memo(Grid);

/**
 * A rule has no height and centres its children, so label, clock and line all sit on the exact
 * minute. The columns begin at TOP as well, which keeps their blocks level with the rules.
 */
const styles = StyleSheet.create({
  unseen: { flex: 1, minWidth: 0 },
  day: { flex: 1, minHeight: 0 },
  heads: { height: HEADS, paddingTop: 12, paddingLeft: GUTTER, paddingRight: PAD },
  row: { flexDirection: 'row', gap: COLUMN_GAP },
  scroll: { flex: 1, minHeight: 0 },
  columns: { position: 'absolute', top: TOP, left: GUTTER, right: PAD },
  rule: { position: 'absolute', left: 0, right: PAD, height: 0, flexDirection: 'row', alignItems: 'center' },
  hour: { width: GUTTER - 10, textAlign: 'right', marginRight: 10, fontSize: 12.5, lineHeight: 16 },
  line: { flex: 1, height: 1 },
  now: { width: 48, marginLeft: 4, marginRight: 4, height: 22, borderRadius: 11, justifyContent: 'center' },
  nowText: { textAlign: 'center', fontSize: 12.5, lineHeight: 16, fontWeight: '700' },
  nowLine: { flex: 1, height: 2 },
});
