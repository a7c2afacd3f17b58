import { StyleSheet, View } from 'react-native';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { RetryLink } from '../../kit/load/RetryLink';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** In the place of a section's rows that could not be read. */
export function UnreadLine({ text, onRetry }: { text: string; onRetry: () => void }) {
  const { textMuted } = useThemeOnly();
  // It is read again by itself once there is a connection.
  const canRetry = useOnlineStatus() === 'online';
  return (
    <View style={styles.line}>
      <Text style={[styles.text, { color: textMuted }]}>{text}</Text>
      {canRetry && <RetryLink testID="tx-detail-retry" onPress={onRetry} />}
    </View>
  );
}

const styles = StyleSheet.create({
  line: { minHeight: 28, flexDirection: 'row', alignItems: 'center', gap: 8 },
  text: { flexShrink: 1, fontSize: 14, lineHeight: 19, fontWeight: '500' },
});
