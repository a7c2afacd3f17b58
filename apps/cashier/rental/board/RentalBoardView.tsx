/*
 * Puts the hall's screen together. `useHallPlaces` splits the tables into rented units and café
 * tables, the units become tiles, and the tiles feed the counts, the filter, the list of needs and
 * either the plan or the grid. The id in `chosen` ties it together: a press on the board, the list
 * and the guest desk all set it, and the open unit is looked up from it. With room for two panes
 * the unit or the list stands at the side; with one pane both come as sheets over the hall.
 */
import type { RentalConfig } from '@meradin/domain/rental/config';
import { type ReactNode, useCallback, useMemo, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import { changeDesk } from '../../booking/desk';
import { UncertainBookings } from '../../booking/UncertainBookings';
import { useT } from '../../i18n/I18nProvider';
import { LoadFrame } from '../../kit/load/LoadFrame';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Press } from '../../kit/Press';
import { useHasOnePane } from '../../kit/phone/useHasOnePane';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { Note } from '../../kit/settings/Note';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { Tray } from '../../kit/Tray';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useMinuteNow } from '../../sync/useMinuteNow';
import { useBoardAreas } from '../../tables/areas/useBoardAreas';
import { BoardMenu } from '../../tables/board/BoardMenu';
import { BoardSearch } from '../../tables/board/BoardSearch';
import { loadBoardView, saveBoardView } from '../../tables/board/boardPrefs';
import { CompactGrid } from '../../tables/board/CompactGrid';
import { usePicks } from '../../tables/board/usePicks';
import { type BoardTable, useTablesBoard } from '../../tables/board/useTablesBoard';
import { usePlanDoc } from '../../tables/plan/usePlanDoc';
import { useSystemRings } from '../alarm/bell';
import { useRefusedStarts } from '../session/refusedStart';
import { useRentalBoardFollow, useRentalClock } from '../session/useRentalBoard';
import { useWaitingForOwner } from '../unit/ownersAnswers';
import { RentalUnitHost } from '../unit/RentalUnitHost';
import { useWantedUnit } from '../unit/unitPage';
import { type BillRoads, useUnitController } from '../unit/useUnitController';
import { BoardNotices } from './BoardNotices';
import { countKpis, kpiOfTable, kpiOfUnit } from './boardKpi';
import { NeedsAction, NeedsCount } from './NeedsAction';
import { perluTindakan } from './perluTindakan';
import { RentalBoardHead } from './RentalBoardHead';
import { RentalPlan } from './RentalPlan';
import type { RentalTileModel } from './tileModel';
import { UnitsGrid } from './UnitsGrid';
import { useHallDesk } from './useHallDesk';
import { areaId, usePlaceFilter } from './usePlaceFilter';
import { type BoardTile, clockSeconds, useRentalTiles } from './useRentalTiles';

/**
 * Taken off both sides of the measured width: 1,000 leaves 968 for the cards.
 */
const PAGE_PAD = 16;
const PANE = 400;

/** The list counts in minutes. */
const toTenSeconds = (nowSec: number) => nowSec - (nowSec % 10);

/** What is rented by the hour, with the café's tables below it: who plays, who needs somebody, and how much is due. */
export function RentalBoardView(props: { outletId: string; config: RentalConfig; roads: BillRoads }) {
  const { outletId, config, roads } = props;
  const t = useT();
  const isPhone = useIsPhone();
  const hasOnePane = useHasOnePane();
  const now = useMinuteNow(true);
  // The window's width is only the first guess; the tray's own layout replaces it, since the side
  // pane takes part of the window.
  const [width, setWidth] = useState(useWindowDimensions().width);
  // The stored view is read once, when the board mounts.
  const [view, setView] = useState(() => loadBoardView(outletId));
  const drawn = usePlanDoc(outletId)?.plan;
  // A phone has no room for it.
  const plan = isPhone ? null : (drawn ?? null);
  // A stored 'peta' has no effect without a plan, so a phone falls back to the grid and the stored
  // choice stays untouched.
  const isPlan = plan !== null && view === 'peta';
  const [chosen, choose] = useState<string | null>(null);
  useWantedUnit(choose);
  const [isListOpen, openList] = useState(false);
  const systemRings = useSystemRings();
  useRentalBoardFollow(outletId);
  const { tables, state, savedAt, refresh } = useTablesBoard(outletId, now);

  const { categoryOf, units, cafe, rows, areas, codeOf } = useHallPlaces(config, tables);
  const guests = useHallDesk({
    outletId,
    config,
    now,
    tables,
    categoryOf,
    isShort: plan !== null,
    onUnit: choose,
  });
  // While the guest desk is placing somebody, its `onPick` takes the presses on tables.
  const { sheet, pick, ask } = usePicks(tables, guests.onPick, guests.seatHeld);
  const tiles = useRentalTiles(outletId, config, units);
  const actions = useUnitController(codeOf, roads);

  // Counted over all units and café tables, before any filter, so choosing one chip does not
  // change the numbers on the others.
  const counts = countKpis([...tiles.map(kpiOfUnit), ...cafe.map(kpiOfTable)]);
  // Rounded down to ten seconds: 1,007 reads as 1,000. The value stays equal for ten seconds, and
  // the list and its order rest on it, while the cards read the clock themselves.
  const nowSec = useRentalClock(outletId, toTenSeconds);
  const needs = useNeeds(tiles, nowSec);
  // Undefined when nothing is chosen or when the chosen unit is no longer rented out. The unit's
  // pane then goes away by itself.
  const tile = tiles.find(({ tableId }) => tableId === chosen);
  const offset = outletUtcOffsetMin(outletId);
  const isPlacing = guests.onPick !== undefined;
  // One press has two meanings. While a party is being placed it names the unit for them;
  // otherwise it closes the guest desk and opens the unit.
  const pickUnit = useCallback(
    (tableId: string) => {
      // Returns before the desk is closed, since the desk still holds the party that is being
      // placed.
      if (isPlacing) return pick(tableId);
      changeDesk({ isOpen: false });
      choose(tableId);
    },
    [isPlacing, pick],
  );

  const filter = usePlaceFilter({ outletId, tables, cafe, areas, tiles, categoryOf, isPlan });
  const { shown, cafeSections } = filter;
  // Kinds without a single unit get no tab and no section.
  const categories = config.categories.filter(({ id }) => [...categoryOf.values()].includes(id));
  const room = width - 2 * PAGE_PAD;

  // Stays null or false unless the plan is shown, so `map || grid` below falls through to the
  // grid. Rented units go through `pickUnit`, café tables straight to `pick`.
  const map = plan && isPlan && (
    <RentalPlan
      outletId={outletId}
      plan={plan}
      tables={tables}
      tiles={tiles}
      isShown={filter.isOnPlan}
      chosen={chosen}
      now={now}
      nowSec={nowSec}
      onPick={(tableId) => (categoryOf.has(tableId) ? pickUnit(tableId) : pick(tableId))}
    />
  );
  // Only with one pane are the urgent units sorted first. Where the list of needs stands beside
  // the grid, the units keep their usual places.
  const grid = (
    <UnitsGrid
      outletId={outletId}
      config={config}
      categories={categories}
      categoryOf={categoryOf}
      tiles={tiles}
      nowSec={nowSec}
      room={room}
      codeOf={codeOf}
      chosen={chosen}
      utcOffsetMin={offset}
      shown={hasOnePane ? sortUrgent(shown, needs.rows) : shown}
      asked={`${filter.category} ${filter.kpi} ${filter.query}`}
      onPick={pickUnit}
    >
      {filter.isNobodyFound && <MutedText style={styles.none}>{t('tables.noneFound')}</MutedText>}
      {cafeSections.length > 0 && (
        <CompactGrid sections={cafeSections} named width={room} now={now} onPick={pick} onMore={ask} />
      )}
    </UnitsGrid>
  );

  // The key gives each unit a fresh host, so nothing typed or opened for one unit carries over to
  // the next. `choose` also serves as `onMoved`, so the pane follows a session to its new unit.
  const unit = tile && (
    <RentalUnitHost
      key={tile.tableId}
      outletId={outletId}
      tile={tile}
      code={codeOf(tile.tableId)}
      config={config}
      actions={actions}
      isTitled={hasOnePane}
      onClose={() => choose(null)}
      onMoved={choose}
    />
  );
  const list = (
    <NeedsAction
      rows={needs.rows}
      count={needs.count}
      tiles={tiles}
      codeOf={codeOf}
      nowSec={nowSec}
      utcOffsetMin={offset}
      actions={actions}
      onOpen={(tableId) => {
        // The list closes as the unit opens; on a phone both sheets would otherwise be up at once.
        openList(false);
        choose(tableId);
      }}
    />
  );

  // The head gets null for `isPlan` where there is no plan, and leaves out the switch. At the side
  // the guest desk comes first, then an open unit, then the list; the way back is given only while
  // a unit lies over that list.
  return (
    <View style={styles.page}>
      <Tray isPadded onLayout={({ nativeEvent }) => setWidth(Math.round(nativeEvent.layout.width))}>
        <RentalBoardHead
          kinds={[
            ...categories,
            ...areas.map(({ key, label }) => ({
              id: areaId(key),
              name: label || t(areas.length > 1 ? 'tables.area.lain' : 'rental.board.cafe'),
            })),
          ]}
          hasCafe={areas.length > 0}
          category={filter.category}
          onCategory={filter.setCategory}
          counts={counts}
          kpi={filter.kpi}
          onKpi={filter.setKpi}
          isPlan={plan && isPlan}
          onPlan={(next) => {
            // The state changes the view now, and the saved value brings it back at the next
            // mount.
            setView(next ? 'peta' : 'kompak');
            saveBoardView(outletId, next ? 'peta' : 'kompak');
          }}
          search={<BoardSearch tables={tables.length} query={filter.query} onChange={filter.search} />}
          end={
            <>
              {guests.button}
              <BoardMenu outletId={outletId} tables={rows} />
            </>
          }
        />
        {guests.bar}
        <BoardNotices
          outletId={outletId}
          config={config}
          utcOffsetMin={offset}
          tiles={tiles}
          actions={actions}
        />
        <UncertainBookings outletId={outletId} />
        {!systemRings && <Note tone="gold">{t('rental.alarm.refused')}</Note>}
        <LoadFrame
          testID="rental-board"
          state={state}
          savedAt={savedAt}
          onRetry={refresh}
          skeleton={<SkeletonRows rows={4} height={124} />}
          empty={null}
          style={styles.grow}
        >
          {map || grid}
        </LoadFrame>
        {hasOnePane && needs.count > 0 && <NeedsPill count={needs.count} onPress={() => openList(true)} />}
      </Tray>
      {!hasOnePane &&
        (guests.beside || (
          <Side count={needs.count} onBack={unit ? () => choose(null) : undefined}>
            {unit ?? list}
          </Side>
        ))}
      {hasOnePane && unit && (
        <OverHall title={codeOf(tile.tableId)} maxHeightPct={0.92} onClose={() => choose(null)}>
          {unit}
        </OverHall>
      )}
      {hasOnePane && isListOpen && (
        <OverHall title={t('rental.perlu.title')} maxHeightPct={0.85} onClose={() => openList(false)}>
          {list}
        </OverHall>
      )}
      {sheet}
      {guests.sheets}
    </View>
  );
}

/** What is rented by the hour, and the café's tables beside it. */
function useHallPlaces(config: RentalConfig, tables: readonly BoardTable[]) {
  // Joins each unit to its category through its kelas. A unit whose kelas is missing gets '' and
  // still counts as rented, because the code below asks `has`, not whether the value is filled.
  const categoryOf = useMemo(() => {
    const ofKelas = new Map(config.kelas.map(({ id, category_id }) => [id, category_id]));
    return new Map(config.units.map(({ table_id, kelas_id }) => [table_id, ofKelas.get(kelas_id) ?? '']));
  }, [config]);
  // Filters and unwraps in one pass, keeping the board's order.
  const units = useMemo(
    () => tables.flatMap(({ table }) => (categoryOf.has(table.id) ? table : [])),
    [tables, categoryOf],
  );
  const rows = useMemo(() => tables.map(({ table }) => table), [tables]);
  const cafe = useMemo(() => tables.filter(({ table }) => !categoryOf.has(table.id)), [tables, categoryOf]);
  // The inner memo hands the hook the same array until the café tables change.
  const areas = useBoardAreas(useMemo(() => cafe.map(({ table }) => table), [cafe]));
  const codes = useMemo(() => new Map(units.map(({ id, code }) => [id, code])), [units]);
  // Holds units only: the id of a café table gives ''.
  const codeOf = useCallback((tableId: string) => codes.get(tableId) ?? '', [codes]);
  return { categoryOf, units, cafe, rows, areas, codeOf };
}

/** Who waits for somebody of the staff, the most urgent first. */
function useNeeds(tiles: readonly BoardTile[], nowSec: number) {
  // The seconds are brought up to `nowSec` first, so that urgency is judged by the present and not
  // by the moment the tile was read. The two hooks among the arguments run at every render, as
  // hooks must.
  return perluTindakan(
    tiles.map((tile) => withSecondsNow(tile, nowSec)),
    {
      approvals: useWaitingForOwner(),
      refused: useRefusedStarts().map(({ tableId = '', body }) => ({
        tableId,
        startedAt: body.started_at_device,
      })),
      nowSec,
    },
  );
}

/** On a phone, what stands beside the hall on a tablet. */
const OverHall = (props: {
  title: string;
  /**
   * A share of the height, such as 0.92 for a unit, despite the name.
   */
  maxHeightPct: number;
  onClose: () => void;
  children: ReactNode;
}) => <ModalSheet scroll={false} {...props} />;

/** On a phone, the way to the list of who needs somebody. */
function NeedsPill({ count, onPress }: { count: number; onPress: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  // Seen and read aloud alike, so the two cannot drift apart.
  const label = t('rental.perlu.pillTpl', { n: count });
  return (
    <Press
      label={label}
      onPress={onPress}
      style={[styles.pill, { backgroundColor: theme.tonesRose.fg, boxShadow: theme.sheetShadow }]}
    >
      <Text style={[styles.pillText, { color: theme.onTone }]}>{label}</Text>
    </Press>
  );
}

/** An open unit lies over the list, so the way back says how many wait there. */
function Side({ count, onBack, children }: { count: number; onBack?: () => void; children: ReactNode }) {
  // With nobody waiting, `count > 0 && …` gives false and the filter drops it, so the spoken label
  // has no dangling comma.
  const t = useT();
  return (
    <View style={styles.side}>
      {onBack && (
        <Press
          label={[t('rental.perlu.back'), count > 0 && t('rental.perlu.pillTpl', { n: count })]
            .filter(Boolean)
            .join(', ')}
          onPress={onBack}
          style={styles.back}
        >
          <SubText style={styles.backText}>{`‹ ${t('rental.perlu.title')}`}</SubText>
          {count > 0 && <NeedsCount count={count} />}
        </Press>
      )}
      {children}
    </View>
  );
}

/**
 * Tiles without running seconds are returned as they are; the others are copied, and the original
 * is not changed.
 */
const withSecondsNow = (tile: BoardTile, nowSec: number): RentalTileModel =>
  'seconds' in tile.line3 ? { ...tile, line3: { ...tile.line3, seconds: clockSeconds(tile, nowSec) } } : tile;

/** On a phone only the first few are in sight. */
function sortUrgent(tiles: readonly BoardTile[], rows: readonly { tableId: string }[]): readonly BoardTile[] {
  // A unit can have several rows: the first counts.
  const rank = new Map(rows.map(({ tableId }, at) => [tableId, at] as const).reverse());
  // For rows M3, M1, M3 the reversed entries are set as 2, 1, 0, so M3 ends at 0 and M1 at 1.
  // Units without a row get 3, behind the rest, and keep their order among themselves because the
  // sort is stable. The spread is needed as `sort` works in place.
  const rankOf = ({ tableId }: BoardTile) => rank.get(tableId) ?? rows.length;
  return [...tiles].sort((a, b) => rankOf(a) - rankOf(b));
}

/**
 * `minHeight: 0` lets the page and the loaded area shrink below their content. The pill is
 * absolute, so it floats over the board and takes no room from it.
 */
const styles = StyleSheet.create({
  page: { flex: 1, minHeight: 0, flexDirection: 'row' },
  grow: { flex: 1, minHeight: 0 },
  none: { paddingTop: 96, fontSize: 15, lineHeight: 21, textAlign: 'center' },
  side: { width: PANE, padding: 16, gap: 8 },
  back: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  backText: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  pill: {
    position: 'absolute',
    bottom: 16,
    alignSelf: 'center',
    minHeight: 44,
    justifyContent: 'center',
    paddingHorizontal: 20,
    borderRadius: 22,
  },
  pillText: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
});
