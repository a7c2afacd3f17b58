import { StyleSheet } from 'react-native';
import { Press } from '../../kit/Press';
import { noteWindowChange } from '../../kit/strayPress';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** A member whom one press takes, where nobody has chosen one. */
export function MemberOffer({ label, onPick }: { label: string; onPick: () => void }) {
  const { brandText } = useThemeOnly();
  const pick = () => {
    // The line goes, and a second quick press would meet what lies there then.
    noteWindowChange();
    onPick();
  };
  return (
    <Press testID="number-owner" onPress={pick} reach={8} style={styles.row}>
      <Text style={[styles.label, { color: brandText }]}>{label}</Text>
    </Press>
  );
}

const styles = StyleSheet.create({
  row: { alignSelf: 'flex-start', paddingVertical: 4, marginBottom: 8 },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
