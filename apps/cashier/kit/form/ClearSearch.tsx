import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../icons/I';
import { Press } from '../Press';
import { useThemeOnly } from '../theme/useTheme';

/** At the end of a search in which something stands. */
export function ClearSearch({ onPress }: { onPress: () => void }) {
  const t = useT();
  const { textSub } = useThemeOnly();
  return (
    <Press label={t('till.clearSearch')} onPress={onPress} style={styles.clear}>
      <I.X size={18} color={textSub} />
    </Press>
  );
}

const styles = StyleSheet.create({
  clear: {
    position: 'absolute',
    top: 0,
    right: 0,
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
