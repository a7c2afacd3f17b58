/*
 * Flattens a column's sections into one array of headings and rows, each carrying the offset at
 * which it starts, so the FlatList can place an entry without measuring it. The ids that count as
 * chosen travel as a Set through extraData, which makes the list redraw its rows when the choice
 * changes. The keys, joined with what is asked for, feed useStillThere, and its answer goes down
 * to each BoardRow to be consulted on a press.
 */
import { useMemo } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { dismissOnDrag } from '../../kit/keyboard/dismissOnDrag';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useStillThere } from '../../kit/useStillThere';
import { BoardRow, ROW_HEIGHT } from './BoardRow';
import type { BoardColumn, BoardRowView } from './boardViews';

const HEAD_HEIGHT = 36;

type Entry = { key: string; offset: number } & (
  | { title: string; count: number; row?: undefined }
  | { row: BoardRowView }
);

const heightOf = (entry: Entry | undefined) => (!entry ? 0 : entry.row ? ROW_HEIGHT : HEAD_HEIGHT);
/**
 * An index without an entry gets length 0 and offset 0.
 */
const layoutOf = (entries: ArrayLike<Entry> | null | undefined, index: number) => ({
  length: heightOf(entries?.[index]),
  offset: entries?.[index]?.offset ?? 0,
  index,
});
const keyOf = ({ key }: Entry) => key;

/** Headings and rows of known heights: hundreds of them cost no more than those in sight. */
export function BoardList(props: {
  column: BoardColumn;
  chosenId: string | null;
  alsoIds?: readonly string[] | undefined;
  onChoose: (id: string) => void;
  /** What somebody looks for, and by which lists. */
  asked: string;
}) {
  const { column, chosenId, alsoIds, onChoose } = props;
  // With nothing chosen the Set holds null, which matches no row id. A new alsoIds array makes a
  // new Set, and with it a redraw.
  const chosen = useMemo(() => new Set([chosenId, ...(alsoIds ?? [])]), [chosenId, alsoIds]);
  const entries = useMemo(() => {
    const list: Entry[] = [];
    let offset = 0;
    // The offset in the argument is read before this raises it. A heading with two rows gives 0,
    // 36 and 108, and the next heading starts at 180.
    const add = (entry: Entry) => {
      list.push(entry);
      offset += heightOf(entry);
    };
    for (const { key, title, rows } of column.sections) {
      // An empty section leaves no heading either, so a column without rows falls through to its
      // empty text.
      if (rows.length === 0) continue;
      add({ key, offset, title, count: rows.length });
      // Row ids and section keys share one list, so they must differ from each other.
      for (const row of rows) add({ key: row.id, offset, row });
    }
    return list;
  }, [column]);
  const keys = useMemo(() => entries.map(keyOf), [entries]);
  const isThere = useStillThere(keys, `${column.key} ${props.asked}`);
  return (
    <FlatList
      data={entries}
      keyExtractor={keyOf}
      getItemLayout={layoutOf}
      extraData={chosen}
      initialNumToRender={10}
      maxToRenderPerBatch={12}
      windowSize={2}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode={dismissOnDrag}
      renderItem={({ item }) =>
        item.row ? (
          <BoardRow row={item.row} isChosen={chosen.has(item.row.id)} onChoose={onChoose} isThere={isThere} />
        ) : (
          <View style={styles.head}>
            <SubText role="heading" style={styles.title}>
              {item.title}
            </SubText>
            <Text style={styles.count}>{item.count}</Text>
          </View>
        )
      }
      ListEmptyComponent={<SubText style={styles.empty}>{column.empty}</SubText>}
      ListFooterComponent={
        column.foot && (
          <Press onPress={column.foot.onPress} style={styles.foot}>
            <SubText>{column.foot.label}</SubText>
          </Press>
        )
      }
      style={styles.list}
      contentContainerStyle={styles.content}
    />
  );
}

const styles = StyleSheet.create({
  list: { flex: 1 },
  content: { paddingBottom: 72 },
  head: { height: HEAD_HEIGHT, flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  count: { fontSize: 14, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  foot: { minHeight: 48, alignItems: 'center', justifyContent: 'center' },
  empty: { paddingVertical: 24, fontSize: 15, lineHeight: 21, textAlign: 'center' },
});
