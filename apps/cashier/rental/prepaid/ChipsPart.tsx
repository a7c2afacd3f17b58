/*
 * Shows a labelled row of chips of which one is selected; the caller holds the value and gets the
 * tapped id back.
 */
import { StyleSheet, View } from 'react-native';
import { SelectChip } from '../../kit/controls/SelectChip';
import { FormPart } from '../../kit/form/FormPart';

/** One of a few answers. */
export function ChipsPart<Id extends string | number>(props: {
  label: string;
  options: readonly { id: Id; label: string }[];
  /**
   * Must be the id of an option, or no chip shows as selected.
   */
  value: Id;
  /**
   * Locks all the chips together, while the selection stays visible.
   */
  disabled: boolean;
  onChange: (id: Id) => void;
}) {
  const { label, options, value, disabled, onChange } = props;
  return (
    <FormPart label={label}>
      <View role="radiogroup" aria-label={label} style={styles.chips}>
        {options.map((option) => (
          <SelectChip
            key={option.id}
            label={option.label}
            selected={option.id === value}
            disabled={disabled}
            onPress={() => onChange(option.id)}
          />
        ))}
      </View>
    </FormPart>
  );
}

const styles = StyleSheet.create({ chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
