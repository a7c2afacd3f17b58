import { StyleSheet, View } from 'react-native';
import { Press } from '../Press';
import { Text } from '../text/Text';
import { usePhoneTheme } from '../theme/phoneTheme';

/** Quick values for a pad. */
export function PadChips({
  items,
}: {
  items: { key: string; label: string; on: boolean; onPress: () => void }[];
}) {
  const pt = usePhoneTheme();
  return (
    <View style={styles.chips}>
      {items.map(({ key, label, on, onPress }) => (
        <Press
          key={key}
          selected={on}
          onPress={onPress}
          reach={{ top: 2, bottom: 2 }}
          style={[styles.chip, { backgroundColor: on ? pt.acA : pt.sunken }]}
        >
          <Text style={[styles.label, { color: on ? pt.onAccent : pt.ink }]}>{label}</Text>
        </Press>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 8 },
  chip: {
    minHeight: 40,
    minWidth: 56,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 16,
    borderRadius: 20,
  },
  label: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
});
