/*
 * Lets the cashier choose a table on the plan or in a grid, then gives the device away for it. The
 * caller holds the chosen id; a choice goes out through onChoose and is looked up again among the
 * tables on offer. The foot's button runs start, which either settles the bill or puts a question
 * in the overlay. Answers about the bill or the booking pass through goTo, which may show the
 * explainer first, and all ways end in handOver. Success remembers the table and closes the
 * picker.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useActiveTabs } from '../../api/bills/tabs';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { HANDOVER_EXPLAINER_KEY } from '../../api/storage/keys';
import { isAway } from '../../bills/awayBills';
import { tableBillsOf } from '../../bills/billsByTable';
import { TableBillsSheet } from '../../bills/TableBillsSheet';
import { getCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { FilterChip } from '../../kit/controls/FilterChip';
import { SearchBox } from '../../kit/form/SearchBox';
import { useIsCramped } from '../../kit/keyboard/useIsCramped';
import { LoadFrame } from '../../kit/load/LoadFrame';
import { useAttempt } from '../../kit/load/useAttempt';
import { LargeSheet } from '../../kit/modal/LargeSheet';
import { SheetHeader } from '../../kit/modal/SheetHeader';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { MutedText } from '../../kit/text/Text';
import { wasSeen } from '../../shell/seenMarks';
import { ALL_AREAS } from '../../tables/areas/areaKeys';
import { useAreaOrder } from '../../tables/areas/useAreaOrder';
import { buildZoneSections, zoneLabel } from '../../tables/areas/zones';
import { type BoardTable, isKept, useTablesBoard } from '../../tables/board/useTablesBoard';
import { ViewModeToggle } from '../../tables/board/ViewModeToggle';
import { HeldTableSheet } from '../../tables/moves/HeldTableSheet';
import { PickOnPlan } from '../../tables/moves/PickOnPlan';
import { usePlanDoc } from '../../tables/plan/usePlanDoc';
import { pickerTablePickable } from '../../tables/states/pickerStatus';
import { HandOverExplainer } from './HandOverExplainer';
import { HandOverFoot } from './HandOverFoot';
import { type Destination, useHandOver } from './handOver';
import { PickerTile } from './PickerTile';
import {
  readPickerView,
  readRecentTables,
  rememberRecentTable,
  savePickerView,
  searchTables,
  tableWithCode,
} from './pickerChoices';

/** What is asked once more before the guests have the device. */
type Question = 'whichBill' | 'keptForOthers' | { explain: Destination };

/** Which table gets the device. The last press gives it away. */
export function TablePicker(props: {
  outletId: string;
  chosen: string | null;
  onChoose: (tableId: string) => void;
  /** Of tables that don't come into question. */
  isRented: (tableId: string) => boolean;
  onClose: () => void;
}) {
  const t = useT();
  const isPhone = useIsPhone();
  const { outletId, onChoose, onClose } = props;
  const { tables: all, state, savedAt, refresh } = useTablesBoard(outletId, 0);
  // The plan, the grid and the search all work on this list, so a table whose status can't be
  // picked, or that is rented, can't be reached by any of them.
  const tables = all.filter(({ status, table }) => pickerTablePickable(status) && !props.isRented(table.id));
  // Looked up on each render instead of being stored. If the chosen table drops out of the list,
  // place becomes undefined: the foot's button is disabled, and the bill and booking questions
  // disappear.
  const place = tables.find(({ table }) => table.id === props.chosen);
  const bills = useActiveTabs(outletId) ?? [];
  const plan = usePlanDoc(outletId)?.plan;
  // A phone gets the grid even if the saved view is the plan.
  const canMap = !isPhone && Boolean(plan);
  const [view, setView] = useState(readPickerView);
  const [query, setQuery] = useState('');
  // Typing shows the grid without touching view, so emptying the box brings the plan back. Blanks
  // alone don't count as a search.
  const isMap = canMap && view === 'denah' && query.trim() === '';
  // Read once on opening, so the recent chips keep their places while the picker is open.
  const [recent] = useState(() => readRecentTables(outletId));
  const [question, ask] = useState<Question | null>(null);
  // While attempt runs, busy withdraws onClose from the sheet and its header and stops start from
  // running again.
  const { busy, attempt } = useAttempt();
  const giveAway = useHandOver();

  const handOver = (to: Destination) => {
    // Takes the question away first, so the picker and its busy button are in view during the
    // attempt.
    ask(null);
    return attempt(async () => {
      // When the answer is false nothing is remembered and the picker stays open with its choice,
      // ready for another press.
      if (!(await giveAway(to))) return;
      rememberRecentTable(outletId, to.table.id);
      onClose();
    });
  };
  // A null billId means that no existing bill was picked for the guests.
  const goTo = ({ table: { id, code } }: BoardTable, billId: string | null) => {
    const to = { outletId, table: { id, code }, billId };
    // The explainer carries the whole destination, so its button goes straight to handOver and the
    // questions about bill or booking aren't asked twice. As there is one question at a time, it
    // replaces the one just answered.
    if (wasSeen(HANDOVER_EXPLAINER_KEY)) void handOver(to);
    else ask({ explain: to });
  };
  // The order of the checks matters. The cart's own order on this table comes first and needs no
  // question. Next, several bills, or one that is away, ask which bill. Then an empty table kept
  // for guests who aren't seated asks for confirmation. What remains goes straight on: a table
  // with one present bill uses that bill, and an empty one passes null.
  const start = () => {
    if (!place || busy) return;
    const { orderId, table } = getCart();
    // The cart's order id is passed through resolveOrderId before comparing, since the board's
    // bill may carry a different id for the same order. If the board doesn't list the bill, the
    // check on the cart's table still catches it and orderId itself is used.
    const own = place.bills.find(({ id }) => orderId && id === resolveOrderId(orderId));
    const isForOthers = isKept(place) && !place.booking?.seated;
    // The cashier serves these guests at this moment.
    if (own || (orderId && table?.id === place.table.id)) goTo(place, own?.id ?? orderId);
    else if (place.bills.length > 1 || place.bills.some(isAway)) ask('whichBill');
    else if (place.bills.length === 0 && isForOthers) ask('keptForOthers');
    else goTo(place, place.bills[0]?.id ?? null);
  };
  const search = (typed: string) => {
    setQuery(typed);
    // A typed text for which tableWithCode finds a table chooses it at once, without a tap on the
    // tile. When it finds none, the earlier choice stands, even if its tile is filtered out of
    // view.
    const found = tableWithCode(
      tables.map(({ table }) => table),
      typed,
    );
    if (found) onChoose(found.id);
  };

  // Whoever ate there plays by now, and others may have sat down.
  const isLeft = place?.bills.every(isAway);
  const margin = isPhone ? 16 : 24;
  const searchBox = (
    <SearchBox onPaper compact={!isPhone} value={query} onChange={search} label={t('meja.pick.search')} />
  );
  return (
    <LargeSheet
      label={t('meja.pick.title')}
      onClose={busy ? undefined : onClose}
      overlay={
        place && question === 'whichBill' ? (
          <TableBillsSheet
            tableCode={place.table.code}
            bills={tableBillsOf(bills, place.table.id)}
            question={isLeft ? undefined : t('meja.pick.whichBill')}
            onOpen={(bill) => goTo(place, bill.id)}
            onApart={isLeft ? () => goTo(place, null) : undefined}
            onClose={() => ask(null)}
          />
        ) : place && question === 'keptForOthers' ? (
          <HeldTableSheet
            table={place.table}
            action={t('meja.pick.anyway')}
            onGo={() => goTo(place, null)}
            onClose={() => ask(null)}
          />
        ) : question && typeof question === 'object' ? (
          <HandOverExplainer
            code={question.explain.table.code}
            onGo={() => void handOver(question.explain)}
            onBack={() => ask(null)}
          />
        ) : undefined
      }
    >
      <SheetHeader
        title={t('meja.pick.title')}
        margin={margin}
        onClose={busy ? undefined : onClose}
        headerRight={
          <>
            {!isPhone && searchBox}
            {canMap && (
              <ViewModeToggle
                views={['kompak', 'peta']}
                view={isMap ? 'peta' : 'kompak'}
                onChange={(next) => {
                  // The toggle and the saved setting use different words: peta is kept as denah,
                  // kompak as grid.
                  const wanted = next === 'peta' ? 'denah' : 'grid';
                  // A leftover query would hold isMap at false, and the switch to the plan would
                  // seem to do nothing.
                  setQuery('');
                  setView(wanted);
                  savePickerView(wanted);
                }}
              />
            )}
          </>
        }
      />
      {isPhone && <View style={[styles.search, { paddingHorizontal: margin }]}>{searchBox}</View>}
      <View style={[styles.body, { paddingHorizontal: margin }]}>
        {isMap && plan ? (
          <PickOnPlan
            plan={plan}
            tables={tables}
            current={props.chosen}
            onPick={({ table }) => onChoose(table.id)}
          />
        ) : (
          <LoadFrame
            testID="hand-over-tables"
            state={state}
            savedAt={savedAt}
            onRetry={refresh}
            style={styles.body}
            empty={<MutedText style={styles.none}>{t('tableSheet.none')}</MutedText>}
          >
            <Grid
              outletId={outletId}
              tables={tables}
              recent={recent}
              query={query}
              chosen={props.chosen}
              onChoose={onChoose}
            />
          </LoadFrame>
        )}
      </View>
      <HandOverFoot place={place} margin={margin} busy={busy} onGo={start} />
    </LargeSheet>
  );
}

const LARGE_TEXT = 1.2;
/**
 * Each tile is padded by half of this, so two neighbours are 6 + 6 = 12 apart.
 */
const GAP = 12;

/** Area by area, or what somebody looks for. */
function Grid(props: {
  outletId: string;
  tables: readonly BoardTable[];
  recent: readonly string[];
  query: string;
  chosen: string | null;
  onChoose: (tableId: string) => void;
}) {
  const t = useT();
  const isPhone = useIsPhone();
  const { fontScale } = useWindowDimensions();
  // Whoever types a table wants to see it; the areas would take its place.
  const isCramped = useIsCramped();
  // A phone at font scale 1 gets 3 columns of 33.3% each; from 1.2 on it gets 2 of 50%, so that
  // larger text fits. Other devices get 5 of 20% at any scale.
  const columns = isPhone ? (fontScale >= LARGE_TEXT ? 2 : 3) : 5;
  const { tables, chosen, onChoose } = props;
  const order = useAreaOrder(props.outletId);
  const [wanted, setArea] = useState(ALL_AREAS);
  // Sections and search return bare table rows; this map leads from their ids back to the status
  // and bills a tile needs.
  const places = new Map(tables.map((place) => [place.table.id, place]));
  const labelOf = (zone: string, typed?: string) => zoneLabel(zone, typed, t);
  const rows = tables.map(({ table }) => table);
  const areas = buildZoneSections(rows, labelOf, order);
  // If the wanted area no longer has a section, all areas are shown instead of an empty grid. The
  // wish itself is kept and applies again when the area comes back.
  const area = areas.some(({ zone }) => zone === wanted) ? wanted : ALL_AREAS;
  const isSearching = props.query.trim() !== '';
  // A search runs over all areas, whichever chip was active, and gives a single section. Headings
  // need more than one section, so its empty label isn't drawn.
  const shown = isSearching
    ? [{ zone: ALL_AREAS, label: '', rows: searchTables(rows, props.query, labelOf) }]
    : areas.filter(({ zone }) => area === ALL_AREAS || zone === area);
  // Counts by the status kosong: of four tables with three in that status, the chip says 3. Bills
  // aren't looked at.
  const freeOf = (some: readonly { id: string }[]) =>
    some.filter(({ id }) => places.get(id)?.status === 'kosong').length;
  // Remembered ids that aren't on offer now are dropped, and the rest keep their order.
  const recent = props.recent.flatMap((id) => places.get(id)?.table ?? []);
  return (
    <>
      {!isSearching && !isCramped && (areas.length > 1 || recent.length > 0) && (
        <ScrollView
          horizontal
          showsHorizontalScrollIndicator={false}
          keyboardShouldPersistTaps="handled"
          style={styles.chips}
        >
          <View style={styles.chipRow}>
            {areas.length > 1 && (
              <FilterChip
                label={t('meja.pick.allFreeTpl', { n: freeOf(rows) })}
                active={area === ALL_AREAS}
                onPress={() => setArea(ALL_AREAS)}
              />
            )}
            {areas.length > 1 &&
              areas.map(({ zone, label, rows: own }) => (
                <FilterChip
                  key={zone}
                  label={label}
                  count={freeOf(own)}
                  active={area === zone}
                  onPress={() => setArea(zone)}
                />
              ))}
            {recent.length > 0 && <MutedText style={styles.recent}>{t('meja.pick.recent')}</MutedText>}
            {recent.map(({ id, code }) => (
              <FilterChip
                key={id}
                testID={`recent-table-${code}`}
                label={code}
                active={id === chosen}
                onPress={() => onChoose(id)}
              />
            ))}
          </View>
        </ScrollView>
      )}
      <ScrollView keyboardShouldPersistTaps="handled" style={styles.body}>
        {isSearching && shown[0]?.rows.length === 0 && (
          <MutedText style={styles.none}>{t('meja.pick.notFound')}</MutedText>
        )}
        {shown.map(({ zone, label, rows: own }) => (
          <View key={zone} style={styles.area}>
            {shown.length > 1 && <MutedText style={styles.areaName}>{label}</MutedText>}
            <View style={styles.tiles}>
              {own.map(({ id }) => {
                const place = places.get(id);
                return (
                  place && (
                    <View key={id} style={{ width: `${100 / columns}%`, padding: GAP / 2 }}>
                      <PickerTile place={place} isChosen={id === chosen} onPress={() => onChoose(id)} />
                    </View>
                  )
                );
              })}
            </View>
          </View>
        ))}
      </ScrollView>
    </>
  );
}

/**
 * The negative margin on tiles cancels the 6 of padding at the outer edge, so the tiles line up
 * with the chips and headings above them.
 */
const styles = StyleSheet.create({
  search: { height: 44, marginBottom: 12, flexDirection: 'row' },
  body: { flex: 1 },
  none: { paddingVertical: 32, fontSize: 15, lineHeight: 20, textAlign: 'center' },
  chips: { flexGrow: 0, flexShrink: 0, marginBottom: 12 },
  chipRow: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  recent: { marginLeft: 8, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  area: { paddingBottom: 12 },
  areaName: { paddingBottom: 4, fontSize: 13, lineHeight: 18, fontWeight: '600' },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', margin: -GAP / 2 },
});
