import { StyleSheet, View } from 'react-native';
import { RetryLink } from '../../kit/load/RetryLink';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** In the place of a section's rows that could not be read. */
export const UnreadLine = ({ text, onRetry }: { text: string; onRetry: () => void }) => (
  <View style={styles.line}>
    <Text style={[styles.text, { color: useThemeOnly().textMuted }]}>{text}</Text>
    <RetryLink testID="tx-detail-retry" onPress={onRetry} />
  </View>
);

const styles = StyleSheet.create({
  line: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  text: { flexShrink: 1, fontSize: 14, lineHeight: 19, fontWeight: '500' },
});
