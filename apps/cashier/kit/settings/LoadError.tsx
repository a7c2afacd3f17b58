/*
 * Puts a message and a retry button where the content of a panel would be; the alert role has
 * screen readers announce it. Loading again is left to `onRetry`, as nothing is kept here.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../controls/GhostButton';
import { I } from '../icons/I';
import { SubText } from '../text/Text';

/** A panel that could not load. */
export function LoadError(props: { message: string; onRetry: () => void }) {
  const t = useT();
  return (
    <View role="alert" style={styles.block}>
      <SubText style={styles.message}>{props.message}</SubText>
      <GhostButton icon={I.Refresh} onPress={props.onRetry}>
        {t('common.retry')}
      </GhostButton>
    </View>
  );
}

const styles = StyleSheet.create({
  block: { alignItems: 'flex-start', gap: 12, paddingVertical: 16 },
  message: { fontSize: 14, lineHeight: 20 },
});
