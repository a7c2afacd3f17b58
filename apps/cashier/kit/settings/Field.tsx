/*
 * Lays out inputs under their labels, with an optional hint below, and wraps them in rows.
 * `FieldGrid` is the wrapping row, and each `Field` decides by its basis whether it takes half a
 * line or a whole one.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { MutedText, Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';
import { useNarrowSettings } from './narrowSettings';
import { useSettingMark } from './settingMark';

/** A labelled input; two share a line of a `FieldGrid`. */
export function Field(props: {
  label: string;
  hint?: string;
  /** Takes the whole line. */
  flex?: boolean;
  children: ReactNode;
}) {
  const theme = useThemeOnly();
  // The hook stands first because `||` would skip it after a true `flex`, and hooks must run on
  // every render. Two fields of 47% leave 6% for the gap of 16: in a grid 300 wide they take 282,
  // and 298 with the gap.
  const whole = useNarrowSettings() || props.flex;
  const { row, isMarked } = useSettingMark(props.label);
  return (
    <View ref={row} style={[styles.field, { flexBasis: whole ? '100%' : '47%' }]}>
      <Text style={[styles.label, { color: isMarked ? theme.brandText : theme.textSub }]}>{props.label}</Text>
      {props.children}
      {props.hint && <MutedText style={styles.hint}>{props.hint}</MutedText>}
    </View>
  );
}

export const FieldGrid = ({ children }: { children: ReactNode }) => (
  <View style={styles.grid}>{children}</View>
);

const styles = StyleSheet.create({
  field: { flexGrow: 1, flexShrink: 1, minWidth: 0, gap: 6 },
  label: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  hint: { fontSize: 12, lineHeight: 16 },
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: 16, paddingVertical: 16 },
});
