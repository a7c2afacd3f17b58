import type { PlanDoc } from '@meradin/domain/floorplan/plan';
import { type ReactNode, useMemo, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryButton } from '../../kit/controls/PrimaryButton';
import { I } from '../../kit/icons/I';
import { LoadFrame } from '../../kit/load/LoadFrame';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { Tray } from '../../kit/Tray';
import { MutedText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCan } from '../../session/permissions/useCan';
import { useMinuteNow } from '../../sync/useMinuteNow';
import { QuickTableCreateSheet } from '../edit/QuickTableCreateSheet';
import { PlanBoard } from '../plan/PlanBoard';
import { usePlanDoc } from '../plan/usePlanDoc';
import { BoardHead } from './BoardHead';
import { BOARD_VIEWS, loadBoardOrder, loadBoardView, saveBoardOrder, saveBoardView } from './boardPrefs';
import { CompactGrid } from './CompactGrid';
import { RoomyGrid } from './RoomyGrid';
import { useBoardSections } from './useBoardSections';
import { usePicks } from './usePicks';
import { type BoardTable, useTablesBoard } from './useTablesBoard';

const PAGE_PAD = 16;

interface TablesViewProps {
  /** Beside the filters. */
  headEnd?: ReactNode;
  above?: ReactNode;
  /** Takes the next tap on a table, which otherwise leads to its order. */
  onPick?: (place: BoardTable) => void;
  /** Seats those for whom a table is kept; false leaves it to the board. */
  seatHeld?: (place: BoardTable) => boolean;
}

/** The tables of the outlet: a tap goes on with the order of the guests there, or starts theirs. */
export function TablesView(props: TablesViewProps) {
  const outletId = useTillPairing()?.outletId;
  return outletId && <OutletTables key={outletId} outletId={outletId} {...props} />;
}

function OutletTables({
  outletId,
  headEnd,
  above,
  onPick,
  seatHeld,
}: TablesViewProps & { outletId: string }) {
  const t = useT();
  const now = useMinuteNow(true);
  const [width, setWidth] = useState(useWindowDimensions().width);
  const { tables, state, savedAt, refresh } = useTablesBoard(outletId, now);
  const isPhone = useIsPhone();
  const [wanted, setWanted] = useState(() => loadBoardView(outletId));
  const [order, setOrder] = useState(() => loadBoardOrder(outletId));
  const plan = usePlanDoc(outletId)?.plan;
  const views = BOARD_VIEWS.filter((view) => view === 'kompak' || (!isPhone && (view === 'lega' || plan)));
  const view = views.includes(wanted) ? wanted : 'kompak';
  const board = useBoardSections(outletId, tables, view === 'peta');
  const { sheet, pick, ask } = usePicks(tables, onPick, seatHeld);
  const [isAdding, setAdding] = useState(false);
  const add = useCan('settings.tables.manage') ? () => setAdding(true) : undefined;
  const room = width - 2 * PAGE_PAD;
  const picks = { now, onPick: pick, onMore: ask };
  const rows = useMemo(() => tables.map(({ table }) => table), [tables]);
  return (
    <Tray isPadded onLayout={({ nativeEvent }) => setWidth(Math.round(nativeEvent.layout.width))}>
      {tables.length > 0 && (
        <BoardHead
          board={board}
          views={views}
          view={view}
          onView={(next) => {
            setWanted(next);
            saveBoardView(outletId, next);
          }}
          outletId={outletId}
          tables={rows}
          order={
            view === 'lega'
              ? {
                  value: order,
                  onChange: (next) => {
                    setOrder(next);
                    saveBoardOrder(outletId, next);
                  },
                }
              : undefined
          }
          end={headEnd}
        />
      )}
      {above}
      <LoadFrame
        testID="tables"
        state={state}
        savedAt={savedAt}
        onRetry={refresh}
        skeleton={<SkeletonRows rows={4} height={112} />}
        empty={<NoTables text={t('tableSheet.none')} onAdd={add} />}
        style={styles.board}
      >
        {view === 'peta' && plan ? (
          <PlanOfArea board={board} tables={tables} plan={plan} {...picks} />
        ) : board.sections.length === 0 ? (
          <NoTables text={t(board.query ? 'tables.noneFound' : 'tables.noneInState')} />
        ) : view === 'lega' ? (
          <RoomyGrid
            places={board.sections.flatMap(({ places }) => places)}
            order={order}
            width={room}
            {...picks}
          />
        ) : (
          <CompactGrid sections={board.sections} named={board.isNamed} width={room} {...picks} />
        )}
      </LoadFrame>
      {sheet}
      {isAdding && (
        <QuickTableCreateSheet outletId={outletId} tables={rows} onClose={() => setAdding(false)} />
      )}
    </Tray>
  );
}

function PlanOfArea(props: {
  board: ReturnType<typeof useBoardSections>;
  tables: readonly BoardTable[];
  plan: PlanDoc;
  now: number;
  onPick: (tableId: string) => void;
  onMore: (tableId: string) => void;
}) {
  const { board, tables, ...map } = props;
  const { areas, active, sections } = board;
  const places = useMemo(() => {
    const ids = new Set(areas.find(({ key }) => key === active)?.ids);
    return tables.filter(({ table }) => ids.has(table.id));
  }, [areas, active, tables]);
  const keys = useMemo(() => areas.map(({ key }) => key), [areas]);
  const shown = new Set(sections.flatMap((section) => section.places.map(({ table }) => table.id)));
  return <PlanBoard area={active} areas={keys} places={places} isShown={(id) => shown.has(id)} {...map} />;
}

function NoTables({ text, onAdd }: { text: string; onAdd?: () => void }) {
  const t = useT();
  const { textMuted } = useThemeOnly();
  return (
    <View style={styles.none}>
      <I.Table size={32} color={textMuted} />
      <MutedText style={styles.noneText}>{text}</MutedText>
      {onAdd && <PrimaryButton onPress={onAdd}>{t('tables.add')}</PrimaryButton>}
    </View>
  );
}

const styles = StyleSheet.create({
  board: { flex: 1, minHeight: 0 },
  none: { alignItems: 'center', gap: 12, paddingTop: 96, paddingHorizontal: 24 },
  noneText: { fontSize: 15, lineHeight: 21, textAlign: 'center' },
});
