import { StyleSheet, View } from 'react-native';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** To be typed on another device, so it is read from a distance. */
export function PairingCodeBox({ code, hint }: { code: string; hint: string }) {
  const theme = useThemeOnly();
  return (
    <View style={[styles.box, { backgroundColor: theme.chip }]}>
      <Text selectable style={styles.letters}>
        {code}
      </Text>
      <SubText style={styles.hint}>{hint}</SubText>
    </View>
  );
}

const styles = StyleSheet.create({
  box: { borderRadius: 16, padding: 20, alignItems: 'center', gap: 6 },
  letters: { fontSize: 40, lineHeight: 48, fontWeight: '800', letterSpacing: 8 },
  hint: { fontSize: 14, lineHeight: 20, textAlign: 'center' },
});
