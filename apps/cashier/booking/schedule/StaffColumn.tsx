/*
 * Draws one person's day as a column whose height is time, in layers: a ground that can be
 * pressed, the free stretches, the blocks, and on top the visit being planned. Places are counted
 * from window.fromMin at BOARD_PX_PER_MIN; midnightMs links the minutes of the window to the
 * milliseconds of the blocks. A press on the ground or on a free stretch becomes a minute since
 * midnight and leaves through onPlace, while onOpen and onLift are handed on to the blocks.
 * Nothing is kept here, and the memo helps as long as the caller passes unchanged props by the
 * same reference.
 */
import type { BoardColumn, BookingBlock } from '@meradin/domain/booking/day/board';
import { memo } from 'react';
import { type GestureResponderEvent, StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { clockOfMinute, fmtWall } from '../../kit/format/clock';
import { Press } from '../../kit/Press';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { BlockView } from './BlockView';
import { BOARD_PX_PER_MIN, blockHeight } from './boardSize';

/** Minutes since midnight in which what is being planned could begin and end. */
export interface FreeStretch {
  /**
   * May run past midnight: the label takes it modulo 1,440, so 1,500 reads as one o'clock, while
   * the place in the column uses the full number.
   */
  fromMin: number;
  toMin: number;
  /** Whoever begins later doesn't get done in it. */
  lastMin: number;
  /** Nobody comes after it. */
  isOpenEnded: boolean;
}

/** The visit that is being planned, where it would lie. */
export interface GhostBlock {
  staffId: string;
  name: string;
  service: string;
  fromMs: number;
  untilMs: number;
}

export interface StaffColumnProps {
  column: BoardColumn;
  /**
   * fromMin is the upper edge of the column. Everything drawn is placed relative to it, so it must
   * be the same for all columns that stand side by side.
   */
  window: { fromMin: number; toMin: number };
  /** When the date begins. */
  midnightMs: number;
  utcOffsetMin: number;
  /**
   * Null while no booking is open. Blocks without a booking have a null id as well, so the
   * comparison below rules null out first; otherwise they would all look open.
   */
  openId: string | null;
  /** What lies outside needn't be drawn yet; null once all is to be. */
  seen: { fromMin: number; toMin: number } | null;
  /** Set while an hour is being chosen. */
  free: readonly FreeStretch[] | null;
  /**
   * All of them are drawn here without a look at their staffId, so the list must already be this
   * person's. Their beginning serves as key, so two in one column may not begin at the same
   * moment.
   */
  ghosts: readonly GhostBlock[];
  onOpen: (bookingId: string) => void;
  /**
   * Called with a minute since midnight, not with one counted from the upper edge of the column.
   */
  onPlace: (staffId: string, minute: number) => void;
  onLift: (block: BookingBlock, staffId: string) => void;
}

/**
 * Presses are rounded down to this step, since a finger can't point at a single minute.
 */
const STEP_MIN = 15;

/** How many minutes below the upper edge of what was pressed. A browser calls the place by another name. */
function minutesDown({ nativeEvent }: GestureResponderEvent): number {
  // With ?? a press at the very top, which is 0, still counts as a place. If neither name is
  // there, the upper edge is taken.
  const y = nativeEvent.locationY ?? (nativeEvent as unknown as { offsetY?: number }).offsetY ?? 0;
  // Example: 275 points at 2.2 a minute are 125 minutes, which holds eight full steps of 15, so
  // 120 comes out.
  return Math.floor(y / BOARD_PX_PER_MIN / STEP_MIN) * STEP_MIN;
}

function Column(props: StaffColumnProps) {
  const { column, window, midnightMs, utcOffsetMin, seen, free, ghosts, onPlace } = props;
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const msOf = (minute: number) => midnightMs + minute * 60_000;
  const fromMs = msOf(window.fromMin);
  // Taken from all blocks and not just from those in sight: a booking that is drawn must show its
  // clash even if the other one lies outside and is skipped.
  const clashing = column.blocks.filter(({ state }) => state === 'conflicted');
  // Whatever overlaps the seen stretch is kept, also when it begins above it. A block that ends
  // exactly where the stretch begins is left out.
  const blocks = seen
    ? column.blocks.filter((block) => block.untilMs > msOf(seen.fromMin) && block.fromMs < msOf(seen.toMin))
    : column.blocks;
  // With a window from 540, minute 720 lies 180 minutes down, at 396 points.
  const topOf = (minute: number) => (minute - window.fromMin) * BOARD_PX_PER_MIN;
  return (
    <View testID={`bk-col-${column.staffId}`} style={styles.column}>
      <Press
        testID={`bk-col-body-${column.staffId}`}
        label={t('booking.board.newWith', { name: column.name })}
        onPress={(event) => onPlace(column.staffId, window.fromMin + minutesDown(event))}
        style={[
          StyleSheet.absoluteFill,
          !column.working && { backgroundColor: theme.schedule.rest },
          styles.body,
        ]}
      />
      {!column.working && (
        <MutedText style={styles.off}>
          {t(column.serves ? 'booking.board.off' : 'booking.board.notServing')}
        </MutedText>
      )}
      {free?.map(({ fromMin, toMin, lastMin, isOpenEnded }) => (
        <Press
          key={fromMin}
          testID={`bk-free-${column.staffId}-${fromMin}`}
          onPress={(event) => {
            // Steps count from the stretch's own beginning, so one from 725 offers 725, 740 and so
            // on. In a stretch from 720 with lastMin 870, a press 175 minutes down gives 885 and
            // is cut to 870.
            const minute = Math.min(lastMin, fromMin + minutesDown(event));
            // The beginning is applied last and therefore wins, should lastMin ever lie before it.
            onPlace(column.staffId, Math.max(fromMin, minute));
          }}
          style={[
            styles.free,
            {
              top: topOf(fromMin),
              height: blockHeight((toMin - fromMin) * BOARD_PX_PER_MIN),
              backgroundColor: theme.surface,
              boxShadow: theme.liftShadow,
            },
          ]}
        >
          <Text numberOfLines={1} style={[styles.freeText, { color: theme.tonesGreen.fg }]}>
            {isOpenEnded
              ? t('booking.board.freeFrom', { from: clockOfMinute(fromMin % 1_440, locale) })
              : t('booking.board.free', {
                  from: clockOfMinute(fromMin % 1_440, locale),
                  to: clockOfMinute(toMin % 1_440, locale),
                })}
          </Text>
        </Press>
      ))}
      {blocks.map((block) => (
        <BlockView
          key={block.key}
          staffId={column.staffId}
          // Both were promised the hour, so both are to be looked at.
          block={isIn(block, clashing) ? { ...block, state: 'conflicted' } : block}
          fromMs={fromMs}
          utcOffsetMin={utcOffsetMin}
          isResting={free !== null}
          isOpen={block.bookingId !== null && block.bookingId === props.openId}
          onOpen={props.onOpen}
          onLift={props.onLift}
        />
      ))}
      {ghosts.map((ghost) => (
        <View
          key={ghost.fromMs}
          pointerEvents="none"
          testID="bk-ghost"
          style={[
            styles.ghost,
            {
              top: ((ghost.fromMs - fromMs) / 60_000) * BOARD_PX_PER_MIN,
              height: blockHeight(((ghost.untilMs - ghost.fromMs) / 60_000) * BOARD_PX_PER_MIN),
              backgroundColor: theme.surface,
              borderColor: theme.text,
            },
          ]}
        >
          <Text numberOfLines={1} style={styles.ghostName}>
            {ghost.name || t('booking.create.title')}
          </Text>
          <SubText numberOfLines={1} style={styles.ghostText}>
            {`${fmtWall(ghost.fromMs, utcOffsetMin, locale)} ${ghost.service}`}
          </SubText>
        </View>
      ))}
    </View>
  );
}

/**
 * Blocks in other states keep their look, so a finished visit isn't coloured afterwards. The
 * overlap goes by freeMs, not by untilMs as the drawing does, and merely touching doesn't count:
 * if one is free at 11:00 and the next begins at 11:00, there is no clash.
 */
const isIn = (block: BookingBlock, clashing: readonly BookingBlock[]): boolean =>
  ['booked', 'late'].includes(block.state) &&
  clashing.some((other) => other.fromMs < block.freeMs && block.fromMs < other.freeMs);

/** Redrawn only when something in this person's own day has changed. */
export const StaffColumn = memo(Column);

/**
 * Free stretches and ghosts get top and height inline. A ghost of 15 minutes is 31 points high,
 * but its two lines with padding and border need 47, so overflow cuts off the rest.
 */
const styles = StyleSheet.create({
  column: { flex: 1, minWidth: 0 },
  body: { borderRadius: 12 },
  off: {
    position: 'absolute',
    top: 16,
    left: 0,
    right: 0,
    textAlign: 'center',
    fontSize: 13,
    lineHeight: 18,
  },
  free: {
    position: 'absolute',
    left: 0,
    right: 0,
    borderRadius: 12,
    paddingVertical: 8,
    paddingHorizontal: 12,
  },
  freeText: { fontSize: 13, lineHeight: 16, fontWeight: '600' },
  ghost: {
    position: 'absolute',
    left: 0,
    right: 0,
    borderRadius: 12,
    borderWidth: 2,
    paddingVertical: 6,
    paddingHorizontal: 10,
    overflow: 'hidden',
  },
  ghostName: { fontSize: 13, lineHeight: 16, fontWeight: '700' },
  ghostText: { fontSize: 12, lineHeight: 15 },
});
