/*
 * Draws a short list of options as chips, of which at most one is selected, and reports the id of
 * a pressed one; the caller keeps the choice.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { SelectChip } from '../../kit/controls/SelectChip';
import { useThemeOnly } from '../../kit/theme/useTheme';

export interface Choice<Id> {
  /**
   * Must be unique within the list: it is the key of the chip and decides which one is selected.
   */
  id: Id;
  label: string;
  trailing?: ReactNode;
}

/** One out of a few, as white chips on the tray. */
export function Choices<Id extends string | number>(props: {
  of: readonly Choice<Id>[];
  /**
   * With undefined no chip is selected.
   */
  chosen: Id | undefined;
  onPick: (id: Id) => void;
  disabled?: boolean;
  /** For a place that scrolls sideways. */
  inOneRow?: boolean;
}) {
  const theme = useThemeOnly();
  // Chips wrap onto further rows unless inOneRow is set, where the place around them has to
  // scroll.
  return (
    <View style={[styles.chips, !props.inOneRow && styles.wrap]}>
      {props.of.map(({ id, label, trailing }) => (
        <SelectChip
          key={id}
          label={label}
          trailing={trailing}
          selected={id === props.chosen}
          disabled={props.disabled}
          onPress={() => props.onPick(id)}
          style={id !== props.chosen && { backgroundColor: theme.surface }}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', gap: 8 },
  wrap: { flexWrap: 'wrap' },
});
