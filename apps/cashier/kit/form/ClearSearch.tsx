import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { IconButton } from '../controls/IconButton';
import { I } from '../icons/I';

/** At the end of a search in which something stands. */
export function ClearSearch({ onPress }: { onPress: () => void }) {
  const t = useT();
  return (
    <IconButton icon={I.X} size={18} label={t('till.clearSearch')} onPress={onPress} style={styles.clear} />
  );
}

const styles = StyleSheet.create({
  clear: { position: 'absolute', top: 0, right: 0 },
});
