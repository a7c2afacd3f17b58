/*
 * Draws a row of choices as raised segments in a sunken track. SegmentTrack is the coloured well
 * around its children, and Segment is a pressable label with an optional icon and trailing
 * content. Neither keeps a selection: the caller passes `selected` and learns of presses through
 * `onPress`.
 */
import type { ReactNode } from 'react';
import { type Role, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { IconComponent } from '../icons/I';
import { Press } from '../Press';
import { Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';

/** Track and raised segment together are as high as any other control. */
export const SEGMENT_HEIGHT = 38;

/** The well in which segments lie. */
export function SegmentTrack(props: { role?: Role; style?: StyleProp<ViewStyle>; children: ReactNode }) {
  const { chip } = useThemeOnly();
  return (
    <View role={props.role} style={[styles.track, { backgroundColor: chip }, props.style]}>
      {props.children}
    </View>
  );
}

/** It can't go on in a second line. */
export const isWord = (label: string): boolean => !label.includes(' ');

/** One of them; the chosen one is lifted out of the well. */
export function Segment(props: {
  label: string;
  selected: boolean;
  onPress: () => void;
  /**
   * With 'radio' the chosen state is passed on as `checked`, with every other role as `selected`.
   */
  role?: Role;
  icon?: IconComponent;
  /** The label is read aloud instead of shown. */
  iconOnly?: boolean;
  /** Stands after the label. */
  trailing?: ReactNode;
  height?: number;
  /**
   * Counts for labels with a space in them; a single word stays on one line and shrinks to fit
   * instead.
   */
  lines?: number;
  disabled?: boolean;
  testID?: string;
  style?: StyleProp<ViewStyle>;
}) {
  const theme = useThemeOnly();
  const { selected, icon: Icon, height = SEGMENT_HEIGHT } = props;
  const ink = selected ? theme.text : theme.textSub;
  // What the segment lacks to a touch height of 44, halved for above and below and rounded up: 38
  // gives 3 on each side, 35 gives 5, and 44 or more gives 0.
  const missing = Math.max(0, Math.ceil((44 - height) / 2));
  const isOneWord = isWord(props.label);
  return (
    <Press
      role={props.role}
      label={props.label}
      {...(props.role === 'radio' ? { checked: selected } : { selected })}
      disabled={props.disabled}
      onPress={props.onPress}
      reach={{ top: missing, bottom: missing }}
      testID={props.testID}
      style={[
        styles.segment,
        { minHeight: height },
        selected && { backgroundColor: theme.raised, boxShadow: theme.liftShadow },
        props.style,
      ]}
    >
      {Icon && <Icon size={18} color={ink} />}
      {!props.iconOnly && (
        <Text
          numberOfLines={isOneWord ? 1 : (props.lines ?? 2)}
          adjustsFontSizeToFit={isOneWord}
          style={[styles.label, selected && styles.chosen, { color: ink }]}
        >
          {props.label}
        </Text>
      )}
      {props.trailing}
    </Press>
  );
}

/**
 * The track's padding of 3 above and below brings a segment of 38 to 44, and its radius of 14 less
 * that padding is the segment's 11, so the corners run parallel.
 */
const styles = StyleSheet.create({
  track: { flexDirection: 'row', flexShrink: 1, padding: 3, borderRadius: 14 },
  segment: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 7,
    paddingHorizontal: 16,
    paddingVertical: 4,
    borderRadius: 11,
  },
  label: { flexShrink: 1, fontSize: 14, lineHeight: 18, fontWeight: '600', textAlign: 'center' },
  chosen: { fontWeight: '700' },
});
