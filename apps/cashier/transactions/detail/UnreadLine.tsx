import { StyleSheet, View } from 'react-native';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { RetryLink } from '../../kit/load/RetryLink';
import { MutedText } from '../../kit/text/Text';

/** In the place of a section's rows that could not be read. */
export function UnreadLine({ text, onRetry }: { text: string; onRetry: () => void }) {
  // It is read again by itself once there is a connection.
  const canRetry = useOnlineStatus() === 'online';
  return (
    <View style={styles.line}>
      <MutedText style={styles.text}>{text}</MutedText>
      {canRetry && <RetryLink testID="tx-detail-retry" onPress={onRetry} />}
    </View>
  );
}

const styles = StyleSheet.create({
  line: { minHeight: 28, flexDirection: 'row', alignItems: 'center', gap: 8 },
  text: { flexShrink: 1, fontSize: 14, lineHeight: 19, fontWeight: '500' },
});
