/*
 * Draws one block of the day board at an absolute place: top and height come from its times, left
 * and width from its lane. `linesIn` turns the height into a number of lines, and this, together
 * with whether the width is shared, decides which details appear. It keeps no state; taps and long
 * presses go to the caller. As it is exported through `memo`, the block and both callbacks have to
 * keep their identity between renders, or it is drawn again each time.
 */
import type { BookingBlock } from '@meradin/domain/booking/day/board';
import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { Box } from '../../kit/Box';
import { fixedStyle } from '../../kit/fixedStyle';
import { fmtWall } from '../../kit/format/clock';
import { RowPress } from '../../kit/RowPress';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { blockLook, restLook } from './blockLook';
import { BOARD_PX_PER_MIN, blockHeight, linesIn } from './boardSize';
import { dpWord, stateWord } from './stateWord';

/** From here on, there is room for a second line of each. */
const TWICE = 92;

export interface BlockViewProps {
  block: BookingBlock;
  /**
   * Not used for drawing, only handed back with `onLift`.
   */
  staffId: string;
  /** Of the drawn day's beginning. */
  fromMs: number;
  utcOffsetMin: number;
  /** Others are chosen among at the moment: it steps back. */
  isResting: boolean;
  isOpen: boolean;
  /**
   * Not called for a block that has no `bookingId`.
   */
  onOpen: (bookingId: string) => void;
  /**
   * Called on a long press, and only for a block that has a booking and is not resting.
   */
  onLift: (block: BookingBlock, staffId: string) => void;
}

function Block({ block, staffId, fromMs, utcOffsetMin, isResting, isOpen, ...on }: BlockViewProps) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { bookingId, state, lane, lanes } = block;
  const look = isResting ? restLook(theme) : blockLook(state, theme);
  // Times are compared as instants, so a block past midnight simply lies further down. One that
  // starts 90 minutes after `fromMs` has its top at 90 × `BOARD_PX_PER_MIN`, rounded to whole
  // pixels.
  const top = Math.round(((block.fromMs - fromMs) / 60_000) * BOARD_PX_PER_MIN);
  const height = blockHeight(((block.untilMs - block.fromMs) / 60_000) * BOARD_PX_PER_MIN);
  // Taken from the height as drawn, not from the duration, so that the text fits what
  // `blockHeight` returns.
  const lines = linesIn(height);
  const clock = fmtWall(block.fromMs, utcOffsetMin, locale);
  const services = block.services.filter(Boolean).join(' + ');
  const what = [block.assistant && t('booking.board.assistant'), services].filter(Boolean).join(', ');
  const word = stateWord(block, t);
  const isNarrow = lanes > 1;
  const isRoomy = height >= TWICE;
  // Low means one line for each text. A block that shares its width is low up to 91 high and no
  // longer at 92; one that has the width to itself is low only where `linesIn` says 'two'.
  const isLow = lines === 'two' || (isNarrow && !isRoomy);
  // An unnamed block goes by its state word, which is then not repeated at the foot. A name with a
  // space can wrap, so in a low and narrow block it takes both lines; a single word leaves the
  // second one to the services.
  const name = block.name || word;
  // Who it is matters more than what for, which is one tap away.
  const isNameAlone = isNarrow && isLow && name.includes(' ');
  const dp = dpWord(block, t);
  const guests = block.guests > 1 ? t('booking.board.guests', { n: block.guests }) : '';
  const title = [styles.title, fixedStyle({ color: look.title })];
  const text = [styles.text, fixedStyle({ color: look.text })];
  // Lanes count from 0: lane 1 of 3 begins at 33.3% and is 33.3% wide. Every lane but the last
  // colours its right border like the frame, which looks like a gap. The label keeps clock,
  // services and state even where the height leaves them out.
  return (
    <RowPress
      testID={bookingId ? `bk-block-${bookingId}` : undefined}
      label={[clock, name, what, word, dp].filter(Boolean).join(', ')}
      disabled={!bookingId}
      onPress={() => bookingId && on.onOpen(bookingId)}
      isLifted
      onLongPress={bookingId && !isResting ? () => on.onLift(block, staffId) : undefined}
      style={[
        styles.block,
        fixedStyle({ top, height, left: `${(lane / lanes) * 100}%`, width: `${100 / lanes}%` }),
        isNarrow && [styles.half, lane < lanes - 1 && fixedStyle({ borderRightColor: theme.frameBg })],
        fixedStyle({ backgroundColor: look.bg, boxShadow: look.isRaised ? theme.liftShadow : undefined }),
        isOpen && fixedStyle({ borderWidth: 2, borderColor: theme.text }),
      ]}
    >
      {lines === 'one' ? (
        <Text numberOfLines={1} style={title}>
          {isNarrow ? name : `${clock} ${name}`}
        </Text>
      ) : (
        <>
          <Text numberOfLines={isLow && !isNameAlone ? 1 : 2} style={title}>
            {block.confirmed ? `✓ ${name}` : name}
          </Text>
          {!isNameAlone && (
            <Text numberOfLines={isLow ? 1 : 2} style={text}>
              {isNarrow ? what : `${clock} ${what}`}
            </Text>
          )}
          {lines === 'full' &&
            [guests, dp].filter(Boolean).map((line) => (
              <Text key={line} numberOfLines={isRoomy ? 2 : 1} style={text}>
                {line}
              </Text>
            ))}
          {word !== '' && word !== name && lines === 'full' && (
            <Box style={styles.state}>
              {!isNarrow && <Box style={[styles.dot, fixedStyle({ backgroundColor: look.text })]} />}
              <Text numberOfLines={1} style={[text, styles.word]}>
                {word}
              </Text>
            </Box>
          )}
        </>
      )}
    </RowPress>
  );
}

/** One customer in somebody's day, as long as they stay. */
export const BlockView = memo(Block);

/**
 * `absolute` takes blocks out of the flow, so neighbours do not push each other, and `overflow`
 * cuts text that does not fit. The last lane keeps its border as well, only transparent, so the
 * text is equally wide in all lanes.
 */
const styles = StyleSheet.create({
  block: {
    position: 'absolute',
    borderRadius: 12,
    paddingVertical: 7,
    paddingHorizontal: 12,
    overflow: 'hidden',
  },
  // Overlapping ones lie beside each other, with the tray between them.
  half: { paddingHorizontal: 9, borderRightWidth: 4, borderColor: 'transparent' },
  title: { fontSize: 13, lineHeight: 16, fontWeight: '700' },
  text: { fontSize: 12, lineHeight: 15 },
  word: { flexShrink: 1, fontWeight: '600' },
  state: { flexDirection: 'row', alignItems: 'center', gap: 6, marginTop: 1 },
  dot: { width: 7, height: 7, borderRadius: 4 },
});
