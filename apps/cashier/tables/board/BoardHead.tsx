/*
 * Lays out the controls above the tables and passes values and callbacks between them and the
 * board state. Filter, search and area live in the board object, while view and order belong to
 * the caller. The area tabs are built once and placed by device: under the row on a phone,
 * otherwise in the top bar.
 */
import type { FloorTable } from '@meradin/wire/tables/tables';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { InTopBar } from '../../shell/tablet/InTopBar';
import { AreaTabRow } from './AreaTabRow';
import { BoardMenu, type OrderChoice } from './BoardMenu';
import { BoardSearch } from './BoardSearch';
import { BoardStatusChips } from './BoardStatusChips';
import type { BoardView } from './boardPrefs';
import type { useBoardSections } from './useBoardSections';
import { ViewModeToggle } from './ViewModeToggle';

/** What the board shows, by state and by area, and how. */
export function BoardHead(props: {
  board: ReturnType<typeof useBoardSections>;
  /**
   * With fewer than two there is nothing to choose, and the toggle is left out.
   */
  views: readonly BoardView[];
  view: BoardView;
  onView: (view: BoardView) => void;
  outletId: string;
  tables: readonly FloorTable[];
  /**
   * Goes on to BoardMenu, which has no entry for the order without it.
   */
  order?: OrderChoice | undefined;
  end?: ReactNode;
}) {
  const isPhone = useIsPhone();
  const { board, views } = props;
  // False without areas, which leaves out both places below.
  const areaTabs = board.hasAreas && (
    <AreaTabRow tabs={board.tabs} active={board.active} onPick={board.pickArea} />
  );
  return (
    <View style={styles.head}>
      {areaTabs && !isPhone && <InTopBar>{areaTabs}</InTopBar>}
      <View style={styles.row}>
        <View style={styles.states}>
          <BoardStatusChips counts={board.counts} active={board.filter} onChange={board.setFilter} />
        </View>
        {views.length > 1 && <ViewModeToggle views={views} view={props.view} onChange={props.onView} />}
        <BoardSearch tables={props.tables.length} query={board.query} onChange={board.search} />
        {props.end}
        <BoardMenu outletId={props.outletId} tables={props.tables} order={props.order} />
      </View>
      {isPhone && areaTabs}
    </View>
  );
}

/**
 * The status chips take the width that the other controls leave.
 */
const styles = StyleSheet.create({
  head: { gap: 8 },
  row: { flexDirection: 'row', gap: 8 },
  states: { flex: 1, minWidth: 0 },
});
