/*
 * Draws a pill that can be pressed, with an optional picture, dot and count around its label. It
 * holds no state: `active` comes from the parent, which has to change it after `onPress`. Being
 * active swaps the fill and border, and turns the dot, label and count to the colour meant for
 * that fill.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '../Press';
import { Text } from '../text/Text';
import { CONTROL } from '../theme/spacing';
import { useThemeOnly } from '../theme/useTheme';

/** A filter of a list, with the number of rows it leaves. */
export function FilterChip(props: {
  label: string;
  /**
   * Zero is shown like any other number; leaving it out hides it. It is also read out with the
   * label, so "Open" with 3 is heard as "Open 3".
   */
  count?: number;
  active: boolean;
  onPress?: () => void;
  /** The colour by which the rows are marked. */
  dot?: string;
  /** Before the label. */
  picture?: ReactNode;
  testID?: string;
}) {
  const theme = useThemeOnly();
  const { active, count } = props;
  return (
    <Press
      label={count === undefined ? props.label : `${props.label} ${count}`}
      selected={active}
      onPress={props.onPress}
      testID={props.testID}
      style={[
        styles.chip,
        active
          ? { backgroundColor: theme.chosen, borderColor: theme.chosen }
          : { backgroundColor: theme.surface, borderColor: theme.surfaceBorder },
      ]}
    >
      {props.picture}
      {props.dot && <View style={[styles.dot, { backgroundColor: active ? theme.onChosen : props.dot }]} />}
      <Text style={[styles.label, { color: active ? theme.onChosen : theme.textSub }]}>{props.label}</Text>
      {count !== undefined && (
        <Text style={[styles.count, { color: active ? theme.onChosen : theme.text }]}>{count}</Text>
      )}
    </Press>
  );
}

/**
 * The border is there in both states, so choosing a chip doesn't change its size. Digits of equal
 * width keep it steady when the count goes from 11 to 48.
 */
const styles = StyleSheet.create({
  chip: {
    height: CONTROL.md,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 14,
    borderRadius: 14,
    borderWidth: 1,
  },
  dot: { width: 8, height: 8, borderRadius: 4 },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  count: { fontSize: 14, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
