/*
 * Lists one part of the order, chosen by the tab. Both parts live in one `order` array: lines
 * before the index `baseline` are sent, those from it on are not. The same slice feeds the list
 * and `useShowAdded`, so both speak of the same rows.
 */
import { useCallback } from 'react';
import { FlatList, StyleSheet } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import type { CartLine } from '../order/cartLine';
import { useCart } from './cartStore';
import { LineRow } from './LineRow';
import type { OrderTab } from './OrderTabs';
import { useShowAdded } from './useShowAdded';

const keyOf = (line: CartLine) => line.id;

export function DraftLines({ tab }: { tab: OrderTab }) {
  const { order, baseline } = useCart((cart) => cart);
  const sent = tab === 'sent';
  // With 5 lines and a baseline of 3, the sent tab shows indexes 0 to 2 and the other tab 3 and 4.
  const lines = sent ? order.slice(0, baseline) : order.slice(baseline);
  const showAdded = useShowAdded(lines);
  // Keeps its identity until the tab changes, so a cart change alone doesn't hand FlatList a new
  // renderer.
  const renderItem = useCallback(
    ({ item, index }: { item: CartLine; index: number }) => (
      <LineRow line={item} first={index === 0} sent={sent} />
    ),
    [sent],
  );
  return (
    <FlatList
      {...showAdded}
      data={lines}
      keyExtractor={keyOf}
      renderItem={renderItem}
      initialNumToRender={12}
      maxToRenderPerBatch={6}
      windowSize={7}
      ListEmptyComponent={Empty}
      style={styles.list}
      contentContainerStyle={styles.content}
    />
  );
}

function Empty() {
  const t = useT();
  const { textMuted } = useThemeOnly();
  return <Text style={[styles.empty, { color: textMuted }]}>{t('order.empty')}</Text>;
}

const styles = StyleSheet.create({
  list: { flex: 1 },
  content: { paddingHorizontal: 16 },
  empty: { paddingTop: 64, fontSize: 15, lineHeight: 20, textAlign: 'center' },
});
