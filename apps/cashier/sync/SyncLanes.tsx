/*
 * Draws the lanes of the board and passes a picked card's key up through onSelect. The outer
 * component decides how many lists there are, one for each lane or one for the whole board; the
 * inner one flattens its lanes into rows of heads and cards, which FlatList draws as they come
 * near the window. The selection isn't kept here: selectedKey comes down from the caller, so a tap
 * shows only after the caller has rendered again.
 */
import { useCallback, useMemo } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import type { BoardLayout } from './boardLayout';
import { LANE_GAP } from './boardLayout';
import { EntryRow } from './EntryRow';
import type { EntryLook } from './entryFacts';
import { HeldRow } from './HeldRow';
import { LaneHead } from './LaneHead';
import type { BoardCard, BoardLane, SyncBoard } from './syncBoard';

interface SyncLanesProps {
  layout: BoardLayout;
  board: SyncBoard;
  look: EntryLook;
  hintOf: (lane: BoardLane) => string;
  selectedKey: string | null;
  onClearRejected?: () => void;
  onSelect: (cardKey: string) => void;
}

/** Side by side where there is room, else one below the other in a single list. */
export function SyncLanes(props: SyncLanesProps) {
  const { layout, board } = props;
  // Three lanes in a row give three lists of one lane; stacked, they give one list of three. The
  // memo keeps these arrays the same between renders, so picking a card doesn't make LaneList
  // flatten thousands of rows again.
  const lists = useMemo(
    () => (layout.lanesInRow ? board.lanes.map((lane) => [lane]) : [board.lanes]),
    [layout.lanesInRow, board.lanes],
  );
  return (
    <View style={styles.lanes}>
      {lists.map((lanes) => (
        <LaneList key={lanes.length === 1 ? lanes[0]?.id : 'all'} {...props} lanes={lanes} />
      ))}
    </View>
  );
}

/**
 * Stacked lanes share one list, so a lane's id and the keys of the cards must not collide.
 */
type Row = { kind: 'head'; key: string; lane: BoardLane } | BoardCard;

/** Draws the rows near the window only: after a day offline there may be thousands. */
function LaneList({ lanes, ...props }: SyncLanesProps & { lanes: readonly BoardLane[] }) {
  const { layout, look, hintOf, selectedKey, onClearRejected, onSelect } = props;
  // Counted over the whole board, as lanes holds just the share of this list. In a row of three, 1
  // < 3 makes inRow true; stacked, 3 < 3 makes it false, and so does a board with a single lane.
  const laneCount = props.board.lanes.length;
  const rows = useMemo(
    () => lanes.flatMap((lane): Row[] => [{ kind: 'head', key: lane.id, lane }, ...lane.cards]),
    [lanes],
  );
  // FlatList skips its rows while its props stay the same. A new function for each selectedKey is
  // what makes it redraw the highlight, so whatever a row shows has to be in the dependencies.
  const renderRow = useCallback(
    ({ item: row }: { item: Row }) => {
      if (row.kind === 'head') {
        return (
          <LaneHead
            lane={row.lane}
            inRow={lanes.length < laneCount}
            hint={hintOf(row.lane)}
            onClear={onClearRejected}
          />
        );
      }
      const selected = row.key === selectedKey;
      if (row.kind === 'held') return <HeldRow card={row} selected={selected} onPress={onSelect} />;
      return (
        <EntryRow
          entry={row.entry}
          cardKey={row.key}
          lane={row.lane}
          look={look}
          selected={selected}
          stacked={layout.cardStacked}
          onPress={onSelect}
        />
      );
    },
    [look, selectedKey, hintOf, laneCount, lanes.length, layout.cardStacked, onClearRejected, onSelect],
  );
  return (
    <FlatList
      data={rows}
      keyExtractor={keyOf}
      renderItem={renderRow}
      initialNumToRender={12}
      windowSize={7}
      style={[styles.list, { width: layout.laneWidth }]}
      contentContainerStyle={styles.content}
    />
  );
}

const keyOf = ({ key }: Row) => key;

const styles = StyleSheet.create({
  lanes: { flex: 1, minHeight: 0, flexDirection: 'row', gap: LANE_GAP },
  list: { flexGrow: 0, flexShrink: 0 },
  content: { gap: 8, paddingBottom: 24 },
});
