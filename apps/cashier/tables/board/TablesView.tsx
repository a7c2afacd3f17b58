import { useMemo, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { LoadFrame } from '../../kit/load/LoadFrame';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useMinuteClock } from '../../sync/useMinuteClock';
import { useTillPairing } from '../../till/useTillOutlet';
import { tableNeedsCleaning } from '../states/tableStatus';
import { BoardStatusChips } from './BoardStatusChips';
import { type BoardStatusFilter, matchesBoardStatusFilter, tallyBoardTables } from './boardStatus';
import { TableGrid } from './TableGrid';
import { usePicks } from './usePicks';
import { type BoardTable, useTablesBoard } from './useTablesBoard';

const PAGE_PAD = 16;

/** The tables of the outlet: a tap goes on with the order of the guests there, or starts theirs. */
export function TablesView() {
  const theme = useThemeOnly();
  const now = useMinuteClock(true);
  const [width, setWidth] = useState(useWindowDimensions().width);
  const { tables, state, savedAt, refresh } = useTablesBoard(useTillPairing()?.outletId, now);
  const [filter, setFilter] = useState<BoardStatusFilter>('all');
  const { sheet, pick, ask } = usePicks(tables);

  const counts = useMemo(() => tallyBoardTables(tables.flatMap(countedOf)), [tables]);
  const shown = useMemo(
    () => (filter === 'all' ? tables : tables.filter((place) => isShownBy(place, filter))),
    [tables, filter],
  );
  return (
    <View
      onLayout={({ nativeEvent }) => setWidth(Math.round(nativeEvent.layout.width))}
      style={[styles.page, { backgroundColor: theme.frameBg }]}
    >
      <BoardStatusChips counts={counts} active={filter} onChange={setFilter} />
      <LoadFrame
        testID="tables"
        state={state}
        savedAt={savedAt}
        onRetry={refresh}
        skeleton={<SkeletonRows rows={4} height={112} />}
        empty={<NoTables text="tableSheet.none" />}
        style={styles.board}
      >
        {shown.length === 0 ? (
          <NoTables text="tables.noneInState" />
        ) : (
          <TableGrid tables={shown} width={width - 2 * PAGE_PAD} now={now} onPick={pick} onMore={ask} />
        )}
      </LoadFrame>
      {sheet}
    </View>
  );
}

/** A table that is out of order is neither free nor taken. */
const countedOf = ({ table, status }: BoardTable) =>
  status === 'rusak' ? [] : [{ status, seats: table.seats, needsCleaning: tableNeedsCleaning(table) }];

const isShownBy = ({ table, status }: BoardTable, filter: BoardStatusFilter) =>
  status !== 'rusak' && matchesBoardStatusFilter(status, filter, tableNeedsCleaning(table));

function NoTables({ text }: { text: string }) {
  const t = useT();
  const { textMuted } = useThemeOnly();
  return (
    <View style={styles.none}>
      <I.Table size={32} color={textMuted} />
      <Text style={[styles.noneText, { color: textMuted }]}>{t(text)}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  page: {
    flex: 1,
    minHeight: 0,
    gap: 12,
    paddingTop: 16,
    paddingHorizontal: PAGE_PAD,
    borderTopLeftRadius: 22,
    borderTopRightRadius: 22,
  },
  board: { flex: 1, minHeight: 0 },
  none: { alignItems: 'center', gap: 8, paddingTop: 96, paddingHorizontal: 24 },
  noneText: { fontSize: 15, lineHeight: 21, textAlign: 'center' },
});
