/*
 * Loads the closed shifts of the chosen days and outlet, narrows them to one cashier, and shows
 * totals, a list grouped by day and the report of one shift. The days and the open shift live in
 * stores outside the component, so another view can set both before this one appears; the cashier
 * is local state. Both the totals and the list are derived from the same narrowed rows. With a
 * pane the report stands beside the list, and without one it comes up in a sheet.
 */
import type { ZHistoryPage, ZHistoryRow } from '@meradin/wire/shift/shiftHistory';
import { useEffect, useMemo, useState } from 'react';
import { FlatList, StyleSheet } from 'react-native';
import { fetchZReportsRange } from '../../api/shift/shiftHistory';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { dayLabel } from '../../kit/dates/dayLabel';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { useStore } from '../../platform/createStore';
import { ReportFrame, useHasPane } from '../frame/ReportFrame';
import { useReport } from '../load/useReport';
import { PeriodBar } from '../period/PeriodBar';
import { OutletChoice, useReportOutlet } from '../sales/OutletChoice';
import { useShownToday } from '../sales/shownOutlet';
import { CashierChoice } from './CashierChoice';
import { historyEntries } from './historyRows';
import { chooseShiftDays, chosenShift, useShiftDays } from './openZHistory';
import { DayRow, ShiftRow } from './ShiftRow';
import { ZDetail } from './ZDetail';
import { ZTotals } from './ZTotals';

/**
 * One shared array, so that `all` stays the same object between renders while nothing is loaded
 * and the memo of `entries` holds.
 */
const NONE: readonly ZHistoryRow[] = [];
const isEmpty = ({ rows }: ZHistoryPage) => rows.length === 0;

/** How the till was closed on earlier days, each time with its report. */
export function ZHistoryPane() {
  const t = useT();
  const hasPane = useHasPane();
  const today = useShownToday();
  const period = useShiftDays(today);
  const outletId = useReportOutlet();
  // The same object names the load and feeds the request, so the two cannot disagree about days or
  // outlet.
  const params = { from: period.from, to: period.to, outletId };
  const load = useReport({
    id: 'zreports',
    params,
    fetch: () => fetchZReportsRange(params),
    isEmpty,
  });
  const all = load.data?.rows ?? NONE;
  // Kept even when the shown days have no shift of this cashier. All rows are shown then and the
  // choice reads as none, but the cashier applies again as soon as days with their shifts are
  // loaded.
  const [cashierId, chooseCashier] = useState<string | null>(null);
  // May be set before the pane mounts, by `openZHistory`. That is why the effect below clears it
  // on leaving only: clearing on mount would lose the shift that was asked for.
  const chosenId = useStore(chosenShift);
  const choose = chosenShift.set;
  // Whoever comes back begins with the latest.
  useEffect(() => () => chosenShift.set(null), []);
  // With no cashier chosen the id is null and matches no row, so the fallback to `all` below
  // serves that case as well.
  const ofCashier = all.filter(({ cashier_user_id }) => cashier_user_id === cashierId);
  // Whoever was chosen may not have worked within other days.
  const rows = ofCashier.length > 0 ? ofCashier : all;
  // A tablet has room for a report at once; narrow windows wait for a tap.
  const open = rows.find(({ shift_id }) => shift_id === chosenId) ?? (hasPane ? rows[0] : undefined);
  const entries = useMemo(() => historyEntries(rows), [rows]);
  // The list gets its entries only in the `data` state, yet its header is drawn in the others too.
  // `extraData` tells it of another open shift, which changes the selected row but not the
  // entries.
  return (
    <>
      <ReportFrame
        id="zreports"
        load={load}
        tools={
          <>
            <PeriodBar period={period} today={today} onChoose={chooseShiftDays} />
            <OutletChoice />
          </>
        }
        filters={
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
        }
        empty={t('phone.bisnis.zreport.month.none')}
        emptyLead={
          period.preset !== '7' && (
            <GhostButton onPress={() => chooseShiftDays('7')}>{t('reports.z.seeWeek')}</GhostButton>
          )
        }
        detailOf={open?.shift_id ?? null}
        sum={open && <ZDetail shift={open} />}
      >
        {({ head }) => (
          <FlatList
            data={load.state.kind === 'data' ? entries : []}
            keyExtractor={({ key }) => key}
            ListHeaderComponent={head}
            extraData={open}
            renderItem={({ item }) =>
              item.kind === 'day' ? (
                <DayRow entry={item} />
              ) : (
                <ShiftRow
                  shift={item.shift}
                  selected={hasPane && item.shift === open}
                  showsOutlet={!outletId}
                  onOpen={choose}
                />
              )
            }
            contentContainerStyle={styles.page}
          />
        )}
      </ReportFrame>
      {!hasPane && <ShiftSheet shift={open} onClose={() => choose(null)} />}
    </>
  );
}

/**
 * Follows `shift` alone: closing sets the chosen id to null, no row matches, and the undefined
 * shift shuts the sheet. An id that is not among the shown rows leaves it shut in the same way.
 * Title and report allow for undefined because the sheet stays mounted while shut.
 */
function ShiftSheet({ shift, onClose }: { shift: ZHistoryRow | undefined; onClose: () => void }) {
  const locale = useLocale();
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

const styles = StyleSheet.create({ page: { paddingHorizontal: 16, paddingBottom: 32 } });
