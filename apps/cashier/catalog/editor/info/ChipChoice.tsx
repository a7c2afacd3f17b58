import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { SelectChip } from '../../../kit/controls/SelectChip';

/** One of several, all in view. Tapping the chosen one again takes it back. */
export function ChipChoice(props: {
  options: readonly { id: string; label: string }[];
  value: string;
  onChange: (id: string) => void;
  /** Behind the last one. */
  children?: ReactNode;
}) {
  const { value, onChange } = props;
  return (
    <View style={styles.chips}>
      {props.options.map(({ id, label }) => (
        <SelectChip
          key={id}
          label={label}
          selected={id === value}
          onPress={() => onChange(id === value ? '' : id)}
          style={styles.chip}
        />
      ))}
      {props.children}
    </View>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  chip: { maxWidth: '100%' },
});
