import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { ZHistoryPage, ZHistoryRow } from '@meradin/wire/shift/shiftHistory';
import { useEffect, useState } from 'react';
import { FlatList, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { fetchZReportsRange } from '../../api/shift/shiftHistory';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { GhostButton } from '../../kit/controls/GhostButton';
import { dayLabel } from '../../kit/dates/dayLabel';
import { I } from '../../kit/icons/I';
import { LoadFrame } from '../../kit/load/LoadFrame';
import { Skeleton } from '../../kit/load/Skeleton';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { detailPaneWidthFor } from '../../kit/phone/gridLayout';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { Tray } from '../../kit/Tray';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useStore } from '../../platform/createStore';
import { ReportCard } from '../cards/ReportCard';
import { useReport } from '../load/useReport';
import { PeriodBar } from '../period/PeriodBar';
import { OutletChoice, useReportOutlet } from '../sales/OutletChoice';
import { CashierChoice } from './CashierChoice';
import { historyEntries } from './historyRows';
import { chooseShiftDays, chosenShift, useShiftDays } from './openZHistory';
import { DayRow, ShiftRow } from './ShiftRow';
import { ZDetail } from './ZDetail';
import { ZTotals } from './ZTotals';

const NONE: readonly ZHistoryRow[] = [];
const isEmpty = ({ rows }: ZHistoryPage) => rows.length === 0;

/** How the till was closed on earlier days, each time with its report. */
export function ZHistoryPane() {
  const isPhone = useIsPhone();
  const paneWidth = detailPaneWidthFor(useWindowDimensions().width);
  const today = businessToday(clockNow(), outletClock(useTillOutlet()));
  const period = useShiftDays(today);
  const outletId = useReportOutlet();
  const params = { from: period.from, to: period.to, outletId };
  const { data, savedAt, state, refresh } = useReport({
    id: 'zreports',
    params,
    fetch: () => fetchZReportsRange(params),
    isEmpty,
  });
  const all = data?.rows ?? NONE;
  const [cashierId, chooseCashier] = useState<string | null>(null);
  const chosenId = useStore(chosenShift);
  const choose = chosenShift.set;
  // Whoever comes back begins with the latest.
  useEffect(() => () => chosenShift.set(null), []);
  const ofCashier = all.filter(({ cashier_user_id }) => cashier_user_id === cashierId);
  // Whoever was chosen may not have worked within other days.
  const rows = ofCashier.length > 0 ? ofCashier : all;
  // A tablet has room for a report at once; a phone waits for a tap.
  const open = rows.find(({ shift_id }) => shift_id === chosenId) ?? (isPhone ? undefined : rows[0]);

  const head = (
    <View style={styles.head}>
      <View style={[styles.tools, !isPhone && styles.inRow]}>
        <PeriodBar period={period} today={today} isNarrow={isPhone} onChoose={chooseShiftDays} />
        <OutletChoice />
      </View>
      <LoadFrame
        testID="report-zreports"
        state={state}
        savedAt={savedAt}
        onRetry={refresh}
        skeleton={<Waiting />}
        empty={<Empty isWeek={period.preset === '7'} />}
      >
        <ZTotals
          rows={rows}
          action={
            <CashierChoice
              rows={all}
              chosen={rows === ofCashier ? cashierId : null}
              onChoose={chooseCashier}
            />
          }
        />
      </LoadFrame>
    </View>
  );
  return (
    <View style={styles.work}>
      <Tray>
        <FlatList
          data={state.kind === 'data' ? historyEntries(rows) : []}
          keyExtractor={({ key }) => key}
          ListHeaderComponent={head}
          renderItem={({ item }) =>
            item.kind === 'day' ? (
              <DayRow entry={item} />
            ) : (
              <ShiftRow
                shift={item.shift}
                selected={!isPhone && item.shift === open}
                showsOutlet={!outletId}
                onOpen={choose}
              />
            )
          }
          contentContainerStyle={styles.page}
        />
      </Tray>
      {isPhone ? (
        <ShiftSheet shift={open} onClose={() => choose(null)} />
      ) : (
        open && (
          <ScrollView
            key={open.shift_id}
            style={[styles.pane, { width: paneWidth }]}
            contentContainerStyle={styles.detail}
          >
            <ZDetail shift={open} />
          </ScrollView>
        )
      )}
    </View>
  );
}

function ShiftSheet({ shift, onClose }: { shift: ZHistoryRow | undefined; onClose: () => void }) {
  const locale = langToLocale(useCurrentLang());
  return (
    <ModalSheet
      open={shift !== undefined}
      onClose={onClose}
      title={shift ? dayLabel(shift.business_date, locale) : ''}
      subtitle={shift?.cashier_display_name}
      maxHeightPct={0.92}
    >
      {shift && <ZDetail shift={shift} />}
    </ModalSheet>
  );
}

function Empty({ isWeek }: { isWeek: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  return (
    <View style={styles.empty}>
      <I.History size={28} color={theme.textMuted} />
      <Text style={[styles.emptyText, { color: theme.textSub }]}>{t('phone.bisnis.zreport.month.none')}</Text>
      {!isWeek && <GhostButton onPress={() => chooseShiftDays('7')}>{t('reports.z.seeWeek')}</GhostButton>}
    </View>
  );
}

const Waiting = () => (
  <ReportCard>
    <Skeleton width="30%" height={16} />
    <Skeleton width="55%" height={36} />
    <Skeleton width="80%" height={40} />
  </ReportCard>
);

const styles = StyleSheet.create({
  work: { flex: 1, flexDirection: 'row', minHeight: 0 },
  page: { padding: 16, paddingBottom: 32 },
  head: { gap: 8 },
  tools: { gap: 4 },
  inRow: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', gap: 8 },
  pane: { flexGrow: 0, flexShrink: 0, minHeight: 0 },
  detail: { padding: 16, paddingBottom: 32 },
  empty: { alignItems: 'center', gap: 8, paddingVertical: 64 },
  emptyText: { fontSize: 15, lineHeight: 21, textAlign: 'center' },
});
