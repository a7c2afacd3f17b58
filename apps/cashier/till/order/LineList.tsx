import { FlatList, StyleSheet } from 'react-native';
import type { CartLine } from '../../order/cartLine';
import { useShowAdded } from '../menu/useShowAdded';
import type { LineListProps } from './lineListProps';
import { useLineLayout } from './useLineLayout';

const keyOf = (line: CartLine) => line.id;

/** Draws the lines near the window only, and brings the one into sight that a tap on the menu went to. */
export function LineList({ lines, empty }: LineListProps) {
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
      ListEmptyComponent={empty}
      keyboardShouldPersistTaps="handled"
      style={styles.list}
      contentContainerStyle={styles.content}
    />
  );
}

const styles = StyleSheet.create({
  list: { flex: 1 },
  content: { paddingHorizontal: 16 },
});
