import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useEditorText } from '../../catalog/editor/useEditorText';
import { GhostButton } from '../../kit/controls/GhostButton';
import { SearchBox } from '../../kit/form/SearchBox';
import { I } from '../../kit/icons/I';
import { NothingYet } from '../../kit/notice/NothingYet';
import { Tray } from '../../kit/Tray';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { openView } from '../../shell/currentView';
import { findParked, ParkedOrderList } from '../../submit/ParkedOrderList';
import { useParked } from './Parked';
import { UnpaidBills } from './WaitingOrders';

const toTill = () => openView('kasir');

/** Everything that was put aside on this till. */
export function ParkedView() {
  const t = useEditorText();
  const theme = useThemeOnly();
  const [query, setQuery] = useState('');
  const { parked, ...actions } = useParked(toTill);
  return (
    <Tray>
      <View style={styles.unpaid}>
        <UnpaidBills compact={false} onOpen={toTill} />
      </View>
      {parked.length === 0 ? (
        <NothingYet icon={I.Hold} title={t('parkedOrders.empty')} hint={t('parkedOrders.emptyHint')}>
          <GhostButton onPress={toTill}>{t('parkedOrders.toTill')}</GhostButton>
        </NothingYet>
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
  unpaid: { alignItems: 'center' },
  search: { height: 44, flexDirection: 'row' },
  card: { paddingHorizontal: 16, borderRadius: 18 },
});
