import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { SelectChip } from '../../../kit/controls/SelectChip';

/** One of several, all in view. Tapping the chosen one again takes it back, unless "none" is a choice of its own. */
export function ChipChoice(props: {
  options: readonly { id: string; label: string }[];
  value: string;
  onChange: (id: string) => void;
  none?: string;
  /** Behind the last one. */
  children?: ReactNode;
}) {
  const { value, onChange, none } = props;
  const options =
    none && props.options.length > 0 ? [...props.options, { id: '', label: none }] : props.options;
  return (
    <View style={styles.chips}>
      {options.map(({ id, label }) => (
        <SelectChip
          key={id}
          label={label}
          selected={id === value}
          onPress={() => onChange(id === value && !none ? '' : id)}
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
