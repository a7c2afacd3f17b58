/*
 * Shows a running shift with its drawer, sales, movements and open bills, or the way into a shift
 * where there is none to show. The till's own shift and a look at another till's both end in
 * Running, where `own` tells them apart and helps decide who may move money and which buttons
 * stand at the end. Running first builds the parts and then places the same parts in two columns
 * or on one scrolling page. Parts made from the report stay out until it has come; the movements
 * and the closing buttons don't wait for it.
 */
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useActiveTabs } from '../../api/bills/tabs';
import { clockNow } from '../../api/http/serverClock';
import { translateApiError } from '../../api/http/translateApiError';
import { useTillOutlet, useTillPairing } from '../../api/outlet/useTillOutlet';
import type { Shift } from '../../api/shift/shifts';
import { useTabAmountDue } from '../../bills/useTabAmountDue';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { timeSince } from '../../kit/format/days';
import { I } from '../../kit/icons/I';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { Tray } from '../../kit/Tray';
import { MutedText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { usePaymentMethods } from '../../payment/usePaymentMethods';
import { useCan } from '../../session/permissions/useCan';
import { useStaffSession } from '../../session/staffSession';
import { requestReport } from '../../shell/reportRequest';
import { PhoneUpdateCard } from '../../shell/update/UpdateBanner';
import { autoCloseText, workedBy } from '../autoCloseTime';
import { useCashCountBlind } from '../cashCount';
import { openTabCountLine, openTabNamesLine } from '../close/bills/openBills';
import { openCloseShift } from '../close/isClosingShift';
import { handoverNow } from '../handover/handoverNow';
import { showHandover } from '../handover/shownHandover';
import { LateSaleNote } from '../lateSales/LateSaleNote';
import { DrawerActions } from '../movements/DrawerActions';
import { MovementList } from '../movements/MovementList';
import { openDrawerSheet } from '../movements/openDrawerSheet';
import { UnclearNote } from '../movements/review/UnclearNote';
import { SpendingLink } from '../movements/SpendingLink';
import { NoShiftPanel } from '../NoShiftPanel';
import { NoteRow } from '../NoteRow';
import { needShift } from '../needShift';
import { useRunningShift } from '../open/useRunningShift';
import { useShift } from '../ShiftContext';
import { useMayClose } from '../useMayClose';
import { ExpectedCash } from './ExpectedCash';
import { SalesDetails } from './SalesDetails';
import { SalesSoFar } from './SalesSoFar';
import { useRunningReport } from './useRunningReport';

/** Below it the sales go under the drawer. */
const COLUMNS_FROM = 1024;
/**
 * Also taken off the window's width to work out the room for the drawer's amount, so column and
 * amount change together.
 */
const SALES_WIDTH = 464;

/** How the shift stands right now, and the way to end it. */
export function ShiftView() {
  const { shift } = useShift();
  return shift ? <Running shift={shift} own={shift} /> : <NotOpened />;
}

/**
 * As much as is known of another till's shift. A whole Shift fits too, and whatever needs more of
 * it has to go through `own`.
 */
type SeenShift = Pick<Shift, 'id' | 'outlet_id' | 'opened_at'>;

/** Who doesn't stand at the drawer gets here without a shift. */
function NotOpened() {
  const maySeePast = useCan('report.zreport.view');
  const mayLook = useCan('report.xreport.view');
  const mayTake = useCan('sales.payment.take');
  const outletId = useTillPairing()?.outletId ?? '';
  const running = useRunningShift(outletId, true);
  // Whoever only looks doesn't count as one more till, which would have to be counted in the end.
  if (running && mayLook) {
    const { shiftId: id, openedAt: opened_at } = running;
    // The key starts Running afresh when another shift takes the place of this one, so no state is
    // carried from one to the other.
    return <Running key={id} shift={{ id, outlet_id: outletId, opened_at }} own={null} />;
  }
  // Also reached while a shift is running, by those without the right to look at it; the panel is
  // told of that shift. Each way onward is handed over only with the right it needs.
  return (
    <Tray style={styles.empty}>
      <NoShiftPanel
        running={running}
        onStartShift={mayTake ? () => void needShift() : undefined}
        onOpenReports={maySeePast ? () => requestReport({ id: 'zreports' }) : undefined}
      />
    </Tray>
  );
}

/** `own` is null where somebody looks at the shift of another till. */
function Running({ shift, own }: { shift: SeenShift; own: Shift | null }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { width } = useWindowDimensions();
  const { labelOf } = usePaymentMethods();
  const { report, error } = useRunningReport(shift);
  const tabs = useActiveTabs(shift.outlet_id);
  const dueOf = useTabAmountDue();
  const isBlind = useCashCountBlind(shift.outlet_id);
  const mayTake = useCan('sales.payment.take');
  // Needs both the right and a shift of one's own. It decides on correcting the float and on the
  // drawer actions, so an onlooker gets neither, even with the right to take payments.
  const takesMoney = mayTake && own !== null;
  const canClose = useMayClose();
  const maySeeSales = useCan('report.xreport.view');
  const outlet = useTillOutlet();
  const isPhone = useIsPhone();
  // Read once per render, so that the time worked and the closing text are reckoned from the same
  // moment.
  const now = clockNow();
  const worked = workedBy(now, shift);
  const ends = outlet && autoCloseText(shift.opened_at, { outlet, now, worked, t, locale });
  const giver = useStaffSession()?.staffName;
  const isWide = width >= COLUMNS_FROM;
  const card = { backgroundColor: theme.surface, boxShadow: theme.liftShadow };

  // What is missing drops out before the joining, so no separator is left dangling. The count is
  // compared with undefined, which lets a shift with 0 sales say so.
  const about = report && (
    <MutedText style={styles.since}>
      {[
        t('closeShift.sinceTpl', { name: report.cashier_name, time: timeSince(report.opened_at, locale) }),
        report.tx_count !== undefined && t('shiftNow.countTpl', { n: report.tx_count }),
        ends,
      ]
        .filter(Boolean)
        .join(' · ')}
    </MutedText>
  );
  // An error shows only as long as there is no report: once figures are there, a later failure
  // doesn't put this note above them.
  const notes = (
    <>
      {!report && error !== null && (
        <NoteRow
          tone={theme.tonesRose}
          icon={I.AlertTri}
          text={translateApiError(error, t, 'closeShift.loadFailed')}
        />
      )}
      {report && !isBlind && <LateSaleNote late={report.late_sales} beside={report.beside} />}
    </>
  );
  // The room is the window less what stands beside the amount: 1280 wide leaves 1280 - 464 - 200 =
  // 616, while a phone of 400 leaves 336.
  const drawer = report && (
    <ExpectedCash
      report={report}
      isBlind={isBlind}
      room={isWide ? width - SALES_WIDTH - 200 : width - 64}
      onOpening={takesMoney ? () => openDrawerSheet('float') : undefined}
    />
  );
  // SalesSoFar checks the same right itself, but here it also keeps the details away, and the card
  // around them on the narrow page.
  const sales = report && maySeeSales && (
    <>
      <SalesSoFar report={report} labelOf={labelOf} isBlind={isBlind} />
      {/* Beside the other tenders the sum would tell what came in as cash. */}
      {!isBlind && <SalesDetails report={report} />}
    </>
  );
  // Nothing shows while the tabs aren't known yet, nor when there are none.
  const bills = tabs && tabs.length > 0 && (
    <NoteRow
      tone={theme.tonesGold}
      icon={I.Receipt}
      text={`${openTabCountLine(tabs, t)}: ${openTabNamesLine(tabs, t)}`}
    />
  );
  // An onlooker may join, given the right to take payments. With a shift of one's own it takes the
  // right to close, and without it there are no buttons. The slip waits for the report because
  // handoverNow takes it in; closing doesn't, so it remains possible when the report fails to
  // load.
  const end =
    own === null
      ? mayTake && (
          <GhostButton onPress={() => void needShift()} style={styles.main}>
            {t('noShift.join')}
          </GhostButton>
        )
      : canClose && (
          <>
            {report && (
              <GhostButton
                onPress={() => showHandover({ report: handoverNow(own, report, tabs, dueOf, giver) })}
              >
                {t('handoverReport.slip')}
              </GhostButton>
            )}
            <PrimaryCta
              label={t('closeShift.title.preview')}
              iconAfter={I.ArrowR}
              onPress={openCloseShift}
              style={styles.main}
            />
          </>
        );

  // Each column scrolls by itself. The drawer actions, the bills and the closing buttons stand
  // outside the scrolling parts and stay in reach however long the lists grow. The movements are
  // there for an onlooker too, but not for somebody with an own shift who may not take payments.
  if (isWide) {
    return (
      <Tray style={styles.columns}>
        <View style={styles.fill}>
          <ScrollView style={[styles.fill, styles.paper, card]} contentContainerStyle={styles.inner}>
            {about}
            {notes}
            {drawer}
            <UnclearNote shift={shift} />
            {(takesMoney || !own) && (
              <MovementList shift={shift} isFlat isRunning commissionPaid={report?.staff_payout_cash_minor} />
            )}
            <SpendingLink />
          </ScrollView>
          {takesMoney && <DrawerActions isRow />}
        </View>
        <View style={styles.sales}>
          <ScrollView style={[styles.fill, styles.paper, card]} contentContainerStyle={styles.salesInner}>
            {sales}
          </ScrollView>
          {bills}
          <View style={styles.buttons}>{end}</View>
        </View>
      </Tray>
    );
  }
  // One page scrolls here and only the closing buttons stay put. The notes come before the card
  // and not in it, since the card needs a report and the error is shown when there is none.
  return (
    <Tray>
      <ScrollView style={styles.fill} contentContainerStyle={styles.page}>
        {isPhone && <PhoneUpdateCard />}
        {notes}
        {report && (
          <View style={[styles.card, card]}>
            {about}
            {drawer}
          </View>
        )}
        {bills}
        <UnclearNote shift={shift} />
        {takesMoney && <DrawerActions />}
        {(takesMoney || !own) && (
          <MovementList shift={shift} isRunning commissionPaid={report?.staff_payout_cash_minor} />
        )}
        <SpendingLink />
        {sales && <View style={[styles.sold, card]}>{sales}</View>}
      </ScrollView>
      <View style={[styles.buttons, styles.foot]}>{end}</View>
    </Tray>
  );
}

/**
 * In `fill`, minWidth 0 lets a column get narrower than its content, so a long line can't push the
 * sales column out of the row.
 */
const styles = StyleSheet.create({
  empty: { justifyContent: 'center' },
  fill: { flex: 1, minWidth: 0, gap: 12 },
  columns: { flexDirection: 'row', gap: 16, padding: 16, paddingBottom: 12 },
  sales: { width: SALES_WIDTH, gap: 12 },
  paper: { borderRadius: 18 },
  inner: { padding: 24, gap: 12 },
  salesInner: { padding: 16, gap: 8 },
  page: { padding: 16, gap: 12 },
  card: { padding: 16, gap: 12, borderRadius: 18 },
  sold: { padding: 8, gap: 8, borderRadius: 18 },
  since: { fontSize: 14, lineHeight: 19 },
  buttons: { flexDirection: 'row', gap: 8 },
  main: { flex: 1 },
  foot: { paddingHorizontal: 16, paddingVertical: 12 },
});
