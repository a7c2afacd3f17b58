import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { LoadFrame } from '../../kit/load/LoadFrame';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useMinuteClock } from '../../sync/useMinuteClock';
import { useTillPairing } from '../../till/useTillOutlet';
import { ALL_AREAS } from '../areas/areaKeys';
import { AreaTabRow } from './AreaTabRow';
import { BoardStatusChips } from './BoardStatusChips';
import { TableGrid } from './TableGrid';
import { useBoardSections } from './useBoardSections';
import { usePicks } from './usePicks';
import { useTablesBoard } from './useTablesBoard';

const PAGE_PAD = 16;
/** Room for states and areas side by side. */
const ONE_ROW_MIN = 1000;

/** The tables of the outlet: a tap goes on with the order of the guests there, or starts theirs. */
export function TablesView() {
  const outletId = useTillPairing()?.outletId;
  return outletId && <OutletTables key={outletId} outletId={outletId} />;
}

function OutletTables({ outletId }: { outletId: string }) {
  const t = useT();
  const theme = useThemeOnly();
  const now = useMinuteClock(true);
  const [width, setWidth] = useState(useWindowDimensions().width);
  const { tables, state, savedAt, refresh } = useTablesBoard(outletId, now);
  const { tabs, active, pickArea, filter, setFilter, counts, sections } = useBoardSections(outletId, tables);
  const { sheet, pick, ask } = usePicks(tables);
  const room = width - 2 * PAGE_PAD;
  // One tab is that of all areas.
  const hasAreas = tabs.length > 2;
  return (
    <View
      onLayout={({ nativeEvent }) => setWidth(Math.round(nativeEvent.layout.width))}
      style={[styles.page, { backgroundColor: theme.frameBg }]}
    >
      {tables.length > 0 && (
        <View style={[styles.head, room >= ONE_ROW_MIN && styles.inOneRow]}>
          <BoardStatusChips counts={counts} active={filter} onChange={setFilter} />
          {hasAreas && <AreaTabRow tabs={tabs} active={active} onPick={pickArea} />}
        </View>
      )}
      <LoadFrame
        testID="tables"
        state={state}
        savedAt={savedAt}
        onRetry={refresh}
        skeleton={<SkeletonRows rows={4} height={112} />}
        empty={<NoTables>{t('tableSheet.none')}</NoTables>}
        style={styles.board}
      >
        {sections.length === 0 ? (
          <NoTables>{t('tables.noneInState')}</NoTables>
        ) : (
          <TableGrid
            sections={sections}
            named={hasAreas && active === ALL_AREAS}
            width={room}
            now={now}
            onPick={pick}
            onMore={ask}
          />
        )}
      </LoadFrame>
      {sheet}
    </View>
  );
}

function NoTables({ children }: { children: string }) {
  const { textMuted } = useThemeOnly();
  return (
    <View style={styles.none}>
      <I.Table size={32} color={textMuted} />
      <Text style={[styles.noneText, { color: textMuted }]}>{children}</Text>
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
  head: { gap: 8 },
  inOneRow: { flexDirection: 'row', justifyContent: 'space-between' },
  board: { flex: 1, minHeight: 0 },
  none: { alignItems: 'center', gap: 8, paddingTop: 96, paddingHorizontal: 24 },
  noneText: { fontSize: 15, lineHeight: 21, textAlign: 'center' },
});
