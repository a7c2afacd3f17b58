import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { SelectChip } from '../kit/controls/SelectChip';
import type { PaymentMethodGroup } from './methodGroups';

/** How an amount is paid, above the keys that it is typed with. */
export function GroupChips(props: {
  groups: readonly PaymentMethodGroup[];
  selected: PaymentMethodGroup | null;
  onSelect: (key: string) => void;
  /** A choice that is no way to pay. */
  children?: ReactNode;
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
      {props.children}
    </View>
  );
}

const styles = StyleSheet.create({
  groups: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginBottom: 12 },
});
