import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';

/** Two tills sell from one drawer, and this one has no connection: nobody counts the same cash twice. */
export function CountedElsewhere({ onShare, busy }: { onShare?: (() => void) | undefined; busy: boolean }) {
  const t = useT();
  return (
    onShare && (
      <GhostButton testID="counted-elsewhere" disabled={busy} onPress={onShare} style={styles.button}>
        {t('shiftJoin.countedElsewhere')}
      </GhostButton>
    )
  );
}

const styles = StyleSheet.create({ button: { marginTop: 12 } });
