/*
 * Draws pulsing shapes in place of content. Placeholder owns the animation and hides its children
 * from assistive technology, while PlaceholderBar is a still box in the theme's border colour. The
 * remaining exports put bars inside one Placeholder and differ just in layout. Nothing here knows
 * when loading has ended: the caller swaps the shapes for the content.
 */
import type { ReactNode } from 'react';
import { type DimensionValue, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { AnimatedView } from '../../platform/animated';
import { yoyoLoop } from '../motion/keyframes';
import { useLoop } from '../motion/useLoop';
import { useThemeOnly } from '../theme/useTheme';

type Percent = `${number}%`;

/**
 * Built once for the module, so that each Placeholder hands the same object to useLoop on every
 * render.
 */
const breathing = yoyoLoop((opacity) => ({ opacity }), 1, 0.55, 700, 'ease');

/** Bars that stand for what is on its way. They breathe together: one animation for a whole group. */
export function Placeholder(props: { style?: StyleProp<ViewStyle>; testID?: string; children: ReactNode }) {
  // useLoop is a hook called inside the JSX, so it must stay unconditional. Its style comes last
  // and wins over the same key in `props.style`.
  return (
    <AnimatedView aria-hidden testID={props.testID} style={[props.style, useLoop(breathing, {}, 'none')]}>
      {props.children}
    </AnimatedView>
  );
}

export function PlaceholderBar(props: {
  width?: DimensionValue;
  height: number;
  borderRadius?: number;
  style?: StyleProp<ViewStyle>;
}) {
  // The default radius below is half the height, but 12 at most: a bar of 14 gets 7, one of 44
  // gets 12 unless it passes its own.
  const { surfaceBorder } = useThemeOnly();
  return (
    <View
      style={[
        {
          width: props.width ?? '100%',
          height: props.height,
          borderRadius: props.borderRadius ?? Math.min(12, props.height / 2),
          backgroundColor: surfaceBorder,
        },
        props.style,
      ]}
    />
  );
}

/**
 * The width goes to the Placeholder and the bar fills that at 100%, so a percentage is applied
 * once and not again inside.
 */
export const Skeleton = (props: {
  width?: number | Percent;
  height: number;
  borderRadius?: number;
  style?: StyleProp<ViewStyle>;
}) => (
  <Placeholder style={[{ width: props.width ?? '100%' }, props.style]}>
    <PlaceholderBar height={props.height} borderRadius={props.borderRadius} />
  </Placeholder>
);

/**
 * The indexes from 0 to count - 1, which also serve as keys; a count of 0 draws no bars.
 */
const times = (count: number) => Array.from({ length: count }, (_, index) => index);

/** A list of rows with a name at the left and an amount at the right. */
export const SkeletonList = ({ rows, rowHeight }: { rows: number; rowHeight: number }) => (
  <Placeholder>
    {times(rows).map((row) => (
      <View key={row} style={[styles.listRow, { height: rowHeight }]}>
        {/* Names differ in length; equal bars would look like a table. */}
        <PlaceholderBar width={`${[46, 34, 52, 40][row % 4]!}%`} height={14} />
        <PlaceholderBar width={72} height={14} />
      </View>
    ))}
  </Placeholder>
);

export const SkeletonChips = (props: { count: number; chipWidth?: number; height?: number }) => (
  <Placeholder style={styles.chips}>
    {times(props.count).map((chip) => (
      <PlaceholderBar
        key={chip}
        width={props.chipWidth ?? 96}
        height={props.height ?? 44}
        borderRadius={14}
      />
    ))}
  </Placeholder>
);

/** One row of a list: a title above a second line. */
export const SkeletonRow = (props: { titleWidth: Percent; subtitleWidth: Percent }) => (
  <Placeholder style={styles.row}>
    <PlaceholderBar width={props.titleWidth} height={14} />
    <PlaceholderBar width={props.subtitleWidth} height={10} />
  </Placeholder>
);

const styles = StyleSheet.create({
  listRow: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  row: { gap: 8, paddingVertical: 12 },
});
