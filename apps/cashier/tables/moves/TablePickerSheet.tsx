import { addAmounts } from '@meradin/domain/money/amounts';
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTabAmountDue } from '../../bills/useTabAmountDue';
import { useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { GhostButton } from '../../kit/controls/GhostButton';
import { SelectChip } from '../../kit/controls/SelectChip';
import { SearchBox } from '../../kit/form/SearchBox';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { LoadFrame } from '../../kit/load/LoadFrame';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Press } from '../../kit/Press';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCan } from '../../session/permissions/useCan';
import { ALL_AREAS } from '../areas/areaKeys';
import { useAreaOrder } from '../areas/useAreaOrder';
import { buildZoneSections, filterPickerTables, pickerZoneChips, zoneLabel } from '../areas/zones';
import { SEEN_AT_ONCE } from '../board/BoardSearch';
import { loadBoardView } from '../board/boardPrefs';
import { type BoardTable, useTablesBoard } from '../board/useTablesBoard';
import { ViewModeToggle } from '../board/ViewModeToggle';
import { QuickTableCreateSheet } from '../edit/QuickTableCreateSheet';
import { usePlanDoc } from '../plan/usePlanDoc';
import { pickerStatusLook, pickerTablePickable } from '../states/pickerStatus';
import { PickOnPlan } from './PickOnPlan';

/** The tables of the outlet, area by area, where one of them is to be picked. */
export function TablePickerSheet(props: {
  outletId: string | undefined;
  title: string;
  subtitle?: string;
  /** Where the guests are now. */
  current: string | null | undefined;
  above?: ReactNode;
  headerRight?: ReactNode;
  onPick: (place: BoardTable) => void;
  onClose: () => void;
}) {
  const t = useT();
  const { tables, state, refresh } = useTablesBoard(props.outletId, 0);
  const plan = usePlanDoc(props.outletId)?.plan;
  const canMap = !useIsPhone() && Boolean(plan);
  // As this device shows its board.
  const [view, setView] = useState(() => loadBoardView(props.outletId ?? ''));
  const isMap = canMap && view === 'peta';
  const order = useAreaOrder(props.outletId);
  const places = new Map(tables.map((place) => [place.table, place]));
  const open = tables.filter(({ status }) => pickerTablePickable(status)).map(({ table }) => table);
  const mayAdd = useCan('settings.tables.manage');
  const [isAdding, setAdding] = useState(false);
  const [query, search] = useState('');
  const [zone, chooseZone] = useState(ALL_AREAS);
  if (isAdding && props.outletId) {
    return (
      <QuickTableCreateSheet
        outletId={props.outletId}
        tables={tables.map(({ table }) => table)}
        onClose={() => setAdding(false)}
      />
    );
  }
  const labelOf = (key: string, typed?: string) => zoneLabel(key, typed, t);
  const chips = pickerZoneChips(open, query, order, labelOf);
  const sought = query.trim().toLowerCase();
  const isOfGuest = (table: (typeof open)[number]) =>
    places.get(table)?.bills.some(({ customer_name }) => customer_name?.toLowerCase().includes(sought));
  const byCode = filterPickerTables(open, zone, query);
  const found = sought
    ? filterPickerTables(open, zone, '').filter((table) => byCode.includes(table) || isOfGuest(table))
    : byCode;
  const areas = buildZoneSections(found, labelOf, order);
  return (
    <ModalSheet
      title={props.title}
      subtitle={props.subtitle}
      width={isMap ? 960 : 640}
      onClose={props.onClose}
      headerRight={
        <>
          {props.headerRight}
          {canMap && (
            <ViewModeToggle views={['kompak', 'peta']} view={isMap ? 'peta' : 'kompak'} onChange={setView} />
          )}
        </>
      }
    >
      {props.above}
      {!isMap && open.length > SEEN_AT_ONCE && (
        <View style={styles.find}>
          <View style={styles.search}>
            <SearchBox value={query} onChange={search} label={t('tables.search')} onPaper />
          </View>
          {chips.length > 2 && (
            <ChipRow>
              {chips.map(({ key, label, count }) => (
                <SelectChip
                  key={key}
                  label={`${label} ${count}`}
                  selected={key === zone}
                  onPress={() => chooseZone(key)}
                />
              ))}
            </ChipRow>
          )}
          {found.length === 0 && <MutedText style={styles.noneText}>{t('tables.noneFound')}</MutedText>}
        </View>
      )}
      {tables.length === 0 && (
        <LoadFrame
          testID="tables"
          state={state}
          onRetry={refresh}
          empty={
            <View style={styles.none}>
              <MutedText style={styles.noneText}>{t('tableSheet.none')}</MutedText>
              {mayAdd && (
                <GhostButton icon={I.Plus} onPress={() => setAdding(true)}>
                  {t('tables.add')}
                </GhostButton>
              )}
            </View>
          }
        />
      )}
      {isMap && plan && (
        <PickOnPlan plan={plan} tables={tables} current={props.current} onPick={props.onPick} />
      )}
      {!isMap &&
        areas.map(({ zone, label, rows }) => (
          <View key={zone} style={styles.area}>
            {areas.length > 1 && <MutedText style={styles.areaName}>{label}</MutedText>}
            <View style={styles.tables}>
              {rows.map((table) => {
                const place = places.get(table);
                return (
                  place && (
                    <TableTile
                      key={table.id}
                      place={place}
                      isCurrent={table.id === props.current}
                      onPress={() => props.onPick(place)}
                    />
                  )
                );
              })}
            </View>
          </View>
        ))}
    </ModalSheet>
  );
}

/** Longer ones differ at their end, such as “Meja VIP 1”, and have to be seen whole. */
const SHORT_CODE = 7;

function TableTile(props: { place: BoardTable; isCurrent: boolean; onPress: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const width = useIsPhone() ? '25%' : '20%';
  const { isCurrent } = props;
  const { table, status, bills, booking } = props.place;
  const dueOf = useTabAmountDue();
  const isTaken = bills.length > 0;
  const due = addAmounts(bills.map(dueOf));
  const ink = isCurrent ? theme.onChosen : isTaken ? theme.brandText : theme.textMuted;
  const word = isTaken
    ? 'tableSheet.taken'
    : pickerStatusLook(status, booking?.seated ?? false, theme.dark).key;
  return (
    <View style={[styles.cell, { width }]}>
      <Press
        label={[t('sellCart.tableTpl', { code: table.code }), isTaken && t(word), isTaken && fmtIDR(due)]
          .filter(Boolean)
          .join(', ')}
        selected={isCurrent}
        onPress={props.onPress}
        style={[
          styles.table,
          { backgroundColor: isCurrent ? theme.chosen : isTaken ? theme.brandTint : theme.chip },
        ]}
      >
        <Text
          numberOfLines={2}
          style={[
            styles.code,
            table.code.length > SHORT_CODE && styles.longCode,
            isCurrent && { color: theme.onChosen },
          ]}
        >
          {table.code}
        </Text>
        {status !== 'kosong' && (
          <Text numberOfLines={1} style={[styles.state, { color: ink }]}>
            {isTaken ? fmtNum(due) : t(word)}
          </Text>
        )}
      </Press>
    </View>
  );
}

const styles = StyleSheet.create({
  find: { gap: 12, paddingBottom: 16 },
  search: { flexDirection: 'row' },
  none: { alignItems: 'center', gap: 16, paddingVertical: 32 },
  noneText: { fontSize: 15, lineHeight: 20, textAlign: 'center' },
  area: { paddingBottom: 16 },
  areaName: { paddingBottom: 8, fontSize: 13, lineHeight: 18, fontWeight: '600' },
  tables: { flexDirection: 'row', flexWrap: 'wrap', margin: -4 },
  cell: { padding: 4 },
  table: {
    height: 64,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 4,
  },
  code: { fontSize: 18, lineHeight: 22, fontWeight: '700', textAlign: 'center' },
  longCode: { fontSize: 14, lineHeight: 17 },
  state: { fontSize: 12, lineHeight: 16, fontWeight: '600' },
});
