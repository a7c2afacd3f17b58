import { StyleSheet, View } from 'react-native';
import { SelectChip } from '../kit/controls/SelectChip';
import type { PaymentMethodGroup } from './methodGroups';

/** How an amount is paid, above the keys that it is typed with. */
export function GroupChips(props: {
  groups: readonly PaymentMethodGroup[];
  selected: PaymentMethodGroup | null;
  onSelect: (key: string) => void;
}) {
  return (
    <View role="radiogroup" style={styles.groups}>
      {props.groups.map((group) => (
        <SelectChip
          key={group.key}
          label={group.label}
          selected={group === props.selected}
          onPress={() => props.onSelect(group.key)}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  groups: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginBottom: 12 },
});
