import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { SearchBox } from '../../../kit/form/SearchBox';
import { useStore } from '../../../platform/createStore';
import { settingsQuery } from './useSettingsSearch';

export function SettingsSearch({ onPaper }: { onPaper?: boolean }) {
  const t = useT();
  const query = useStore(settingsQuery);
  return (
    <View style={[styles.row, onPaper && styles.inBar]}>
      <SearchBox
        value={query}
        onChange={settingsQuery.set}
        label={t('settings.search.label')}
        onPaper={onPaper}
      />
    </View>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: 'row' }, inBar: { maxWidth: 400 } });
