/*
 * Builds the settings card of an outlet's tables: buttons for actions, the areas with their
 * arrows, and a tile per table that opens its edit sheet. `TablesPanel` finds the outlet and
 * `OutletTables` loads its tables. One filtered and sorted list then feeds the buttons, the tiles
 * and the sheets. Two states say which sheet is open, one for a pressed table and one for a
 * pressed action.
 */
import type { FloorTable } from '@meradin/wire/tables/tables';
import { type ComponentType, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { LoadFrame } from '../../kit/load/LoadFrame';
import { useLoadView } from '../../kit/load/useLoadView';
import { Press } from '../../kit/Press';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { type BoardActionProps, offeredActions } from '../actions/actions';
import { compareTableCode } from '../areas/tableCodes';
import { TableEditSheet } from '../edit/TableEditSheet';
import { useTables } from '../useTables';
import { AreaOrder } from './AreaOrder';

/** All that an owner arranges about tables, without guests in between. */
export function TablesPanel() {
  // A till without a pairing has no outlet, and the panel then renders nothing.
  const outletId = useTillPairing()?.outletId;
  // The key remounts the panel when the outlet changes, so that a sheet opened for a table of one
  // outlet doesn't stay open over the tables of another.
  return outletId && <OutletTables key={outletId} outletId={outletId} />;
}

function OutletTables({ outletId }: { outletId: string }) {
  const t = useT();
  const { data, fetched, refresh } = useTables(outletId);
  // `filter` has already made a new array, so sorting in place leaves the order of `data` alone.
  // Null data gives an empty list.
  const tables = useMemo(
    () => (data ?? []).filter(({ archived_at }) => !archived_at).sort(compareTableCode),
    [data],
  );
  // Having data and having tables are told apart: an outlet whose tables are all archived has
  // data, yet its list is empty.
  const state = useLoadView(fetched, data !== null, tables.length === 0);
  // Keeps the table as it was when pressed. A later load hands the open sheet new `tables`, but
  // not a new `table`.
  const [edited, edit] = useState<FloorTable | null>(null);
  // The component sits in an object because a state setter that is given a bare function calls it
  // as an updater instead of storing it.
  const [open, setOpen] = useState<{ Sheet: ComponentType<BoardActionProps> } | null>(null);
  // Actions marked `onlyOnBoard` are left out here; of the rest, just `add` is offered while there
  // are no tables. Further down, the tiles of an area are picked by filtering `tables`, so they
  // stand in the order of their codes and not in that of `ids`.
  return (
    <SettingsCard icon={I.Table} title={t('tablesPanel.title')} desc={t('tablesPanel.desc')}>
      <View style={styles.actions}>
        {offeredActions()
          .onBoard.filter(({ id, onlyOnBoard }) => !onlyOnBoard && (id === 'add' || tables.length > 0))
          .map(({ id, icon, labelKey, Sheet }) => (
            <GhostButton key={id} icon={icon} onPress={() => setOpen({ Sheet })}>
              {t(labelKey)}
            </GhostButton>
          ))}
      </View>
      <LoadFrame
        testID="tables-panel"
        state={state}
        onRetry={refresh}
        empty={<MutedText style={styles.none}>{t('tableSheet.none')}</MutedText>}
      >
        <AreaOrder
          outletId={outletId}
          tables={tables}
          renderArea={({ ids }) => (
            <View style={styles.tables}>
              {tables
                .filter(({ id }) => ids.includes(id))
                .map((table) => (
                  <TableTile key={table.id} table={table} onPress={() => edit(table)} />
                ))}
            </View>
          )}
        />
      </LoadFrame>
      {edited && <TableEditSheet table={edited} tables={tables} onClose={() => edit(null)} />}
      {open && <open.Sheet outletId={outletId} tables={tables} onClose={() => setOpen(null)} />}
    </SettingsCard>
  );
}

function TableTile({ table, onPress }: { table: FloorTable; onPress: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  // Without a number of seats, or with zero, this is empty, which drops both the second line of
  // the tile and its part of the spoken label.
  const seats = table.seats ? t('tables.seatsTpl', { n: table.seats }) : '';
  return (
    <Press
      label={[t('sellCart.tableTpl', { code: table.code }), seats].filter(Boolean).join(', ')}
      onPress={onPress}
      style={[styles.tile, { backgroundColor: theme.chip }]}
    >
      <Text numberOfLines={2} style={styles.code}>
        {table.code}
      </Text>
      {seats !== '' && <SubText style={styles.seats}>{seats}</SubText>}
    </Press>
  );
}

const styles = StyleSheet.create({
  actions: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingTop: 16, paddingBottom: 4 },
  none: { paddingVertical: 32, fontSize: 15, lineHeight: 20, textAlign: 'center' },
  tables: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  tile: {
    minWidth: 104,
    minHeight: 60,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 12,
    borderRadius: 14,
  },
  code: { fontSize: 17, lineHeight: 22, fontWeight: '700', textAlign: 'center' },
  seats: { fontSize: 13, lineHeight: 18 },
});
