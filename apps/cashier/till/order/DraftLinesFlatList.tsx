/*
 * Shows the cart's draft lines, without package components, in a virtualized list. The same
 * filtered array feeds both the list and useShowAdded, so the two agree on which lines there are
 * and in what order.
 */
import { isPaketComponent } from '@meradin/domain/bill/billLine';
import { FlatList, StyleSheet } from 'react-native';
import { draftsOf } from '../../cart/cart';
import { useCart } from '../../cart/cartStore';
import { useEditorText } from '../../catalog/editor/useEditorText';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { CartLine } from '../../order/cartLine';
import { useShowAdded } from '../menu/useShowAdded';
import { useLineLayout } from './useLineLayout';

/**
 * The key is the line's id and not its index, so a row keeps its identity when a line above it is
 * removed.
 */
const keyOf = (line: CartLine) => line.id;

/** What the guest wants and the kitchen doesn't have yet. */
export function DraftLinesFlatList() {
  // A package names its parts itself.
  const lines = draftsOf(useCart((cart) => cart)).filter((line) => !isPaketComponent(line));
  // The props from both hooks are spread first, so whatever the list sets itself below wins over
  // them.
  const layout = useLineLayout();
  const showAdded = useShowAdded(lines);
  return (
    <FlatList
      {...layout}
      {...showAdded}
      data={lines}
      keyExtractor={keyOf}
      initialNumToRender={8}
      maxToRenderPerBatch={6}
      windowSize={7}
      ListEmptyComponent={Empty}
      style={styles.list}
      contentContainerStyle={styles.content}
    />
  );
}

function Empty() {
  const t = useEditorText();
  const { textMuted } = useThemeOnly();
  return <Text style={[styles.empty, { color: textMuted }]}>{t('order.empty')}</Text>;
}

const styles = StyleSheet.create({
  list: { flex: 1 },
  content: { paddingHorizontal: 16 },
  empty: { paddingTop: 64, fontSize: 15, lineHeight: 20, textAlign: 'center' },
});
