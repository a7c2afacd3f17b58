import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SearchBox } from '../../kit/form/SearchBox';
import { Tray } from '../../kit/Tray';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { openView } from '../../shell/currentView';
import { findParked, ParkedOrderList } from '../../submit/ParkedOrderList';
import { useParked } from './Parked';

const toTill = () => openView('kasir');

/** Everything that was put aside on this till. */
export function ParkedView() {
  const t = useT();
  const theme = useThemeOnly();
  const [query, setQuery] = useState('');
  const { parked, ...actions } = useParked(toTill);
  return (
    <Tray>
      {parked.length === 0 ? (
        <View style={styles.empty}>
          <ParkedOrderList {...actions} parked={parked} />
        </View>
      ) : (
        <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.page}>
          <View style={styles.search}>
            <SearchBox value={query} onChange={setQuery} label={t('parkedOrders.search')} />
          </View>
          <View style={[styles.card, { backgroundColor: theme.surface }]}>
            <ParkedOrderList {...actions} parked={findParked(parked, query)} />
          </View>
        </ScrollView>
      )}
    </Tray>
  );
}

const styles = StyleSheet.create({
  page: { width: '100%', maxWidth: 760, padding: 16, gap: 12 },
  empty: { alignSelf: 'center', maxWidth: 400, padding: 24 },
  search: { height: 44, flexDirection: 'row' },
  card: { paddingHorizontal: 16, borderRadius: 18 },
});
