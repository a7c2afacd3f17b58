/*
 * Draws a table from nothing but its props, so the board and the editor share it. A margin is
 * taken off the given size for the seats, and what is left is the top. The size of that top then
 * decides how the code is set and whether the word and the foot are shown at all. Seats are drawn
 * first and the top over them.
 */
import type { TableShape } from '@meradin/domain/floorplan/plan';
import { seatDots } from '@meradin/domain/floorplan/tableShape';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { type PlanTone, toneColors } from './planTones';

export interface TableFaceProps {
  code: string;
  seats: number;
  shape: TableShape;
  /** Of all its cells, seats included. */
  width: number;
  height: number;
  tone: PlanTone;
  /** Its state, or for how long somebody has been sitting there. */
  word?: string;
  isUrgent?: boolean;
  /** At the bottom, where there is room. */
  foot?: string;
  /** Chosen in the editor. */
  isChosen?: boolean;
}

/** A table from above, with its seats around it. */
export const TableFace = memo(function TableFace(props: TableFaceProps) {
  const theme = useThemeOnly();
  const { shape, width, height, isChosen } = props;
  const look = toneColors(props.tone, theme);
  // The margin on each side into which the seats stick out. A straight-sided table of 160 by 120
  // gets 120 * 0.07 = 8.4, a round one 12.
  const air = Math.min(width, height) * (shape === 'round' ? 0.1 : 0.07);
  // Size of the top alone: 160 by 120 with a margin of 8.4 leaves 143.2 by 103.2. The limits below
  // are compared with these, not with the full size.
  const [w, h] = [width - 2 * air, height - 2 * air];
  const isRound = shape === 'round';
  // Centres the text, tightens the padding and leaves out the foot. Having neither word nor foot
  // is enough for it, however large the table is.
  const isSmall = isRound || h < 76 || w < 96 || !(props.word || props.foot);
  // Reckons 13 pixels a letter, and 24 for the padding of 12 on both sides. On a top 143.2 wide, 9
  // letters (117) keep the large type and 10 (130) don't.
  const isLong = props.code.length * 13 > w - 24;
  // Names often differ in their end only: "Meja VIP 1" takes two lines, for which the rest makes room.
  const isWrapped = h >= 44 && props.code.length * 9.5 > w - (isSmall ? 8 : 24);
  // Length of a seat along the edge: 24 % of the shorter side, kept between 10 and 34. A side of
  // 120 gives 28.8, one of 30 gives 10 and one of 200 gives 34.
  const seat = Math.min(34, Math.max(10, Math.min(width, height) * 0.24));
  return (
    <View style={{ width, height }}>
      {seatDots(shape, w, h, props.seats).map(({ x, y }) => {
        // Lays the long side of a seat along the edge. Around a circle, the point (0.5, 0) at the
        // top gives -90 + 90 = 0 and (1, 0.5) at the right gives 90. With straight sides only the
        // left and right edges, x 0 and 1, need the quarter turn.
        const turn = isRound
          ? Math.atan2(y - 0.5, x - 0.5) * (180 / Math.PI) + 90
          : x === 0 || x === 1
            ? 90
            : 0;
        // Centred on its point, with a height of twice the margin: the outer half fills the
        // margin, and the top, drawn later, hides the inner half.
        return (
          <View
            key={`${x} ${y}`}
            style={[
              styles.seat,
              {
                left: air + x * w - seat / 2,
                top: air + y * h - air,
                width: seat,
                height: 2 * air,
                backgroundColor: isChosen ? theme.textSub : look.border,
                opacity: isChosen ? 1 : 0.5,
                transform: [{ rotate: `${turn}deg` }],
              },
            ]}
          />
        );
      })}
      <View
        style={[
          styles.top,
          isWrapped && styles.full,
          isSmall && styles.centred,
          {
            left: air,
            top: air,
            width: w,
            height: h,
            borderRadius: isRound ? w / 2 : Math.min(16, w / 8),
            backgroundColor: look.fill,
            boxShadow: look.dashed ? undefined : theme.liftShadow,
          },
          look.dashed && { borderWidth: 1, borderStyle: 'dashed', borderColor: look.border },
          isChosen && { borderWidth: 2, borderColor: theme.text },
        ]}
      >
        <Text
          numberOfLines={isWrapped ? 2 : 1}
          style={[
            styles.code,
            isSmall && styles.smallCode,
            isLong && styles.longCode,
            isWrapped && (isSmall ? styles.smallWrapped : styles.wrapped),
            h < 30 && styles.tinyCode,
          ]}
        >
          {props.code}
        </Text>
        {props.word && h > 44 && w > 52 && (
          <Text
            numberOfLines={h < 60 ? 1 : 2}
            style={[
              styles.word,
              (isSmall || isWrapped) && styles.smallWord,
              isSmall && styles.middle,
              { color: props.isUrgent ? theme.tonesRose.fg : look.ink },
            ]}
          >
            {props.word}
          </Text>
        )}
        {props.foot && !isSmall && h >= (isWrapped ? 94 : 88) && (
          <Text numberOfLines={isWrapped ? 1 : 2} style={styles.foot}>
            {props.foot}
          </Text>
        )}
      </View>
    </View>
  );
});

/**
 * Later entries of a style array win, so the order in which these are applied above matters. On a
 * small top that wraps, centred comes after full and sets the vertical padding back to 0; tinyCode
 * comes last and overrides every other size of the code.
 */
const styles = StyleSheet.create({
  seat: { position: 'absolute', borderRadius: 6 },
  top: { position: 'absolute', overflow: 'hidden', paddingVertical: 8, paddingHorizontal: 12 },
  full: { paddingVertical: 6 },
  centred: { alignItems: 'center', justifyContent: 'center', paddingVertical: 0, paddingHorizontal: 4 },
  code: { fontSize: 22, lineHeight: 27, fontWeight: '700' },
  smallCode: { fontSize: 20, lineHeight: 24 },
  longCode: { fontSize: 16, lineHeight: 22 },
  wrapped: { fontSize: 16, lineHeight: 18 },
  smallWrapped: { fontSize: 14, lineHeight: 16, textAlign: 'center' },
  tinyCode: { fontSize: 13, lineHeight: 16 },
  word: { fontSize: 13, lineHeight: 18, fontWeight: '600', fontVariant: ['tabular-nums'] },
  smallWord: { fontSize: 12, lineHeight: 15 },
  middle: { textAlign: 'center' },
  foot: {
    marginTop: 'auto',
    fontSize: 16,
    lineHeight: 20,
    fontWeight: '700',
    fontVariant: ['tabular-nums'],
  },
});
