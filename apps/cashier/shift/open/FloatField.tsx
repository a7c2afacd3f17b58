import { StyleSheet, View } from 'react-native';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** Takes the keys of the pad, so it has the ring and the caret. */
export function FloatField({ label, text }: { label: string; text: string }) {
  const theme = useThemeOnly();
  return (
    <View
      role="group"
      aria-label={`${label} Rp ${text}`}
      style={[styles.field, { borderColor: theme.brand }]}
    >
      <SubText style={styles.label}>{label}</SubText>
      <View style={styles.row}>
        <MutedText style={styles.symbol}>Rp</MutedText>
        <Text testID="open-shift-float" numberOfLines={1} adjustsFontSizeToFit style={styles.amount}>
          {text}
        </Text>
        <View style={[styles.caret, { backgroundColor: theme.brand }]} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  field: { borderWidth: 2, borderRadius: 18, paddingTop: 10, paddingBottom: 8, paddingHorizontal: 18 },
  label: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  row: { height: 52, flexDirection: 'row', alignItems: 'center' },
  symbol: { marginRight: 7, marginTop: 12, fontSize: 22, lineHeight: 28, fontWeight: '600' },
  amount: {
    flexShrink: 1,
    fontFamily: 'PlusJakartaSans_800ExtraBold',
    fontSize: 40,
    lineHeight: 52,
    letterSpacing: -0.8,
  },
  caret: { width: 2, height: 36, marginLeft: 5, borderRadius: 1 },
});
