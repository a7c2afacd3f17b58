import type { FloorTable } from '@meradin/wire/tables';
import { type ReactNode, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useActiveTabs } from '../api/tabs';
import type { ActiveTab } from '../api/tabsView';
import { useT } from '../i18n/I18nProvider';
import { LoadFrame } from '../kit/load/LoadFrame';
import { useLoadView } from '../kit/load/useLoadView';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { Press } from '../kit/Press';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useToast } from '../kit/toast/useToast';
import { buildZoneSections, zoneLabel } from '../tables/areas/zones';
import { billsByTable, tablePickChoice } from '../tables/bills/billsByTable';
import { isRusakForNewOrder } from '../tables/states/pickerStatus';
import { useTables } from '../tables/useTables';
import { joinTab } from './bills/resumeTab';
import { TableBillsSheet } from './bills/TableBillsSheet';
import { useChangeGuest } from './bills/useChangeGuest';
import { CountStepper } from './CountStepper';
import { getCart, useCart } from './cartStore';
import { closeSheet } from './sheets';
import { useTillPairing } from './useTillOutlet';

/** Guests first, then the table: the tap on it is the last one. */
export function TableSheet({ above, onChosen }: { above?: ReactNode; onChosen: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const changeGuest = useChangeGuest();
  const outletId = useTillPairing()?.outletId;
  const bills = useActiveTabs(outletId);
  const billsAt = useMemo(() => billsByTable(bills ?? []), [bills]);
  const { data, fetched, refresh } = useTables(outletId);
  const state = useLoadView(fetched, data !== null, data?.length === 0);
  const tables = data?.filter((table) => !isRusakForNewOrder(table, billsAt.has(table.id)));
  const [shared, askWhichBill] = useState<FloorTable | null>(null);
  const current = useCart((cart) => cart.table?.id);
  const [guests, setGuests] = useState(useCart((cart) => cart.guests));

  const join = (bill: ActiveTab, code: string) => {
    joinTab(bill);
    toast.show(t('toast.joinedBillTpl', { code }));
    onChosen();
  };
  const choose = (table: FloorTable) => {
    const { id, code, seats } = table;
    // A bill that moves keeps to itself.
    const choice = tablePickChoice(getCart().orderId ? [] : (bills ?? []), id);
    if (choice.kind === 'several') askWhichBill(table);
    else if (choice.kind === 'one') join(choice.tab, code);
    else {
      changeGuest({ table: { id, code, seats }, guests });
      onChosen();
    }
  };
  const sharedBills = shared && billsAt.get(shared.id);
  if (sharedBills) {
    return (
      <TableBillsSheet
        tableCode={shared.code}
        bills={sharedBills}
        onOpen={(bill) => join(bill, shared.code)}
        onClose={() => askWhichBill(null)}
      />
    );
  }
  const areas = buildZoneSections(tables ?? [], (zone, typed) => zoneLabel(zone, typed, t));
  return (
    <ModalSheet
      open
      title={t('topbar.table')}
      width={640}
      onClose={closeSheet}
      headerRight={
        <View style={styles.guests}>
          <Text style={[styles.guestLabel, { color: theme.textSub }]}>{t('tableSheet.guests')}</Text>
          <CountStepper count={guests} onChange={setGuests} />
        </View>
      }
    >
      {above}
      {state.kind !== 'data' && <LoadFrame testID="tables" state={state} onRetry={refresh} />}
      {tables?.length === 0 && (
        <Text style={[styles.none, { color: theme.textMuted }]}>{t('tableSheet.none')}</Text>
      )}
      {areas.map(({ zone, label, rows }) => (
        <View key={zone} style={styles.area}>
          {areas.length > 1 && <Text style={[styles.areaName, { color: theme.textMuted }]}>{label}</Text>}
          <View style={styles.tables}>
            {rows.map((table) => (
              <View key={table.id} style={styles.cell}>
                <Press
                  label={t('sellCart.tableTpl', { code: table.code })}
                  selected={table.id === current}
                  onPress={() => choose(table)}
                  style={[
                    styles.table,
                    { backgroundColor: table.id === current ? theme.chosen : theme.chip },
                  ]}
                >
                  <Text
                    numberOfLines={1}
                    style={[styles.code, table.id === current && { color: theme.onChosen }]}
                  >
                    {table.code}
                  </Text>
                  {billsAt.has(table.id) && (
                    <Text
                      style={[
                        styles.taken,
                        { color: table.id === current ? theme.onChosen : theme.textMuted },
                      ]}
                    >
                      {t('tableSheet.taken')}
                    </Text>
                  )}
                </Press>
              </View>
            ))}
          </View>
        </View>
      ))}
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  guests: { flexDirection: 'row', alignItems: 'center', gap: 10, marginRight: 8 },
  guestLabel: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  none: { paddingVertical: 32, fontSize: 15, lineHeight: 20, textAlign: 'center' },
  area: { paddingBottom: 16 },
  areaName: { paddingBottom: 8, fontSize: 13, lineHeight: 18, fontWeight: '600' },
  tables: { flexDirection: 'row', flexWrap: 'wrap', margin: -4 },
  cell: { width: '20%', padding: 4 },
  table: {
    height: 64,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 8,
  },
  code: { fontSize: 18, lineHeight: 22, fontWeight: '700' },
  taken: { fontSize: 12, lineHeight: 16, fontWeight: '600' },
});
