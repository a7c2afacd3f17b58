/*
 * Lays the cards out, either as one lane for each status or as a single list in several columns.
 * Both hand the cards they show to useIsThere and pass its answer to BoardCardView, which asks it
 * before acting on a press. The handlers and `now` travel through untouched. The order of the
 * cards is the one they come in; nothing is sorted here.
 */
import { useMemo } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { MutedText, Text } from '../kit/text/Text';
import { useStillThere } from '../kit/useStillThere';
import { BoardCardView, type CardActions } from './BoardCardView';
import { BOARD_STATUSES, type BoardCard, type BoardStatus } from './boardCards';
import { useStatusColour } from './useStatusColour';

interface BoardProps extends CardActions {
  cards: readonly BoardCard[];
  now: number;
}

/**
 * Used for the lists and for useIsThere alike, so both know a card by the same key. Standing
 * outside the components, it stays the same function from draw to draw.
 */
const keyOf = ({ key }: BoardCard) => key;
/** Other tills and the kitchen move the cards while somebody reaches for one. */
const useIsThere = (cards: readonly BoardCard[], asked?: string) =>
  useStillThere(
    useMemo(() => cards.map(keyOf), [cards]),
    asked,
  );

/** Each state in a column of its own. */
export function BoardLanes({ cards, ...props }: BoardProps) {
  return (
    <View style={styles.lanes}>
      {BOARD_STATUSES.map((status) => (
        <Lane key={status} status={status} cards={cards} {...props} />
      ))}
    </View>
  );
}

function Lane({ status, cards, ...props }: BoardProps & { status: BoardStatus }) {
  const t = useT();
  const colour = useStatusColour(status);
  // Keeps the same array while the cards are the same, so a mere change of `now` doesn't give
  // useIsThere a new list of keys.
  const mine = useMemo(() => cards.filter((card) => card.status === status), [cards, status]);
  // Gets only this lane's cards: one that moves on to another status drops out of the keys here
  // and joins those of the other lane.
  const isThere = useIsThere(mine);
  const label = t(`orders.board.status.${status}`);
  return (
    <View style={styles.lane}>
      <View role="heading" aria-level={2} aria-label={`${label}, ${mine.length}`} style={styles.head}>
        <View style={[styles.dot, { backgroundColor: colour }]} />
        <Text style={styles.title}>{label}</Text>
        <MutedText style={styles.title}>{mine.length}</MutedText>
      </View>
      <FlatList
        data={mine}
        keyExtractor={keyOf}
        renderItem={({ item }) => <BoardCardView card={item} isThere={isThere} {...props} />}
        ListEmptyComponent={<MutedText style={styles.none}>{t('orders.board.colEmpty')}</MutedText>}
        initialNumToRender={6}
        windowSize={5}
        contentContainerStyle={styles.content}
      />
    </View>
  );
}

/** All in one list, who waits longest first, in as many columns as there is room for. */
export function BoardList({
  cards,
  columns,
  filter,
  ...props
}: BoardProps & { columns: number; filter: string; tellsStatus: boolean }) {
  // The second argument changes with the filter or the columns, as from “semua 3” to “semua 2”.
  // That lets the hook tell such a change from cards that moved by themselves.
  const isThere = useIsThere(cards, `${filter} ${columns}`);
  // Each cell has a fixed share of the width, 33.3% with three columns, so a lone card in the last
  // row doesn't stretch across it. `filter` and `columns` were taken out of the props and don't
  // reach the cards.
  return (
    <FlatList
      // Their number can't change within a list.
      key={columns}
      data={cards}
      numColumns={columns}
      keyExtractor={keyOf}
      renderItem={({ item }) => (
        <View style={{ width: `${100 / columns}%`, padding: GAP / 2 }}>
          <BoardCardView card={item} isThere={isThere} {...props} />
        </View>
      )}
      initialNumToRender={9}
      windowSize={5}
      style={styles.list}
      contentContainerStyle={styles.listContent}
    />
  );
}

/**
 * Half of it pads each cell on all sides, so neighbours stand 5 + 5 = 10 apart, and the list's
 * margin of -5 brings the outer cards back to the edge. It must stand before the styles, which
 * read it as the module loads; BoardList reads it only when drawn.
 */
const GAP = 10;

const styles = StyleSheet.create({
  lanes: { flex: 1, minHeight: 0, flexDirection: 'row', gap: 12 },
  lane: { flex: 1, minWidth: 0 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8, height: 36, paddingHorizontal: 4 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  title: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  none: { paddingVertical: 24, fontSize: 14, lineHeight: 20, textAlign: 'center' },
  content: { gap: 8, paddingBottom: 24 },
  list: { flex: 1, marginHorizontal: -GAP / 2 },
  listContent: { paddingBottom: 24 },
});
