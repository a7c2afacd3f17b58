/*
 * Holds the one list of the till's reports and derives views of the till from it. An entry tells
 * which outlets a report suits, how its screen is loaded and how to get to it; those marked as own
 * views also go into the map at the end, under a key made from their id. Loading stays lazy:
 * building the list and the map calls no loader, the first draw of a view does. Where opening has
 * to set shared state, such as the chosen days, that comes before the change of view.
 */
import { moduleState } from '@meradin/domain/outlet/moduleState';
import { kelasOn, memberOn, paketSesiOn } from '@meradin/domain/outlet/serviceFeatures';
import type { RentalConfig } from '@meradin/domain/rental/config';
import type { ReportPeriod } from '@meradin/domain/schedule/reportPeriod';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { type ComponentType, createElement } from 'react';
import { rentsAt } from '../rental/alarm/bell';
import { openReport, reportViewKey } from '../reports/frame/openReport';
import { ReportBar } from '../reports/frame/ReportBar';
import { type ReportId, TILL_REPORT_CAPS } from '../reports/load/reportIds';
import { openSalesReport } from '../reports/period/chosenPeriod';
import { openZHistory } from '../reports/shifts/openZHistory';
import { chooseSpendingDays } from '../reports/spending/spendingDays';
import { showsOnlyLost, stockDays } from '../reports/stock/stockLosses';
import { openView, type ShellView, type ShellViews } from '../shell/currentView';
import { openStockPlace, type StockPlace } from '../stock/stockPlace';

export interface ReportPane {
  /** `reportIds.ts` has the right that it takes. */
  id: ReportId;
  group: 'sales' | 'cash' | 'tax' | 'stock' | 'customers' | 'services' | 'books';
  /** Which outlets it has something to tell about; without it all. */
  isFor?: (outlet: Outlet, rentals: RentalConfig | null) => boolean;
  /** Never parted by outlets: only those who work at all of them may know it. */
  isOfBusiness?: true;
  /** Its code runs when it is first opened. */
  load: () => ComponentType;
  /** The till has a view for it alone. */
  isOwnView?: true;
  /** Leads to where it stands, with these days or those that were looked at last. */
  open: (period?: ReportPeriod) => void;
}

/** One that has no other place in the till than its own view. */
const own = (id: ReportId, group: ReportPane['group'], load: ReportPane['load']): ReportPane => ({
  id,
  group,
  load,
  isOwnView: true,
  // The id is bound here, so an entry that replaces this function has to name its id again.
  open: (period) => openReport(id, period),
});

/** All reports, one entry each, in the order in which they are listed. */
export const reportPanes: readonly ReportPane[] = [
  {
    id: 'salesReport',
    group: 'sales',
    // Wrapped in a function because the loaders are constants further down: called while the list
    // is being built, they would not exist yet and throw.
    load: () => salesReport().SalesReportPane,
    // With days given, the opener for sales takes them along; without, only the view changes and
    // the days chosen before are left alone.
    open: (period) => (period ? openSalesReport(period) : openView('penjualan')),
  },
  own('itemMargin', 'sales', () => itemMargin().ItemMarginPane),
  own('discounts', 'sales', () => discounts().DiscountsPane),
  own('cancelledLines', 'sales', () => cancelledLines().CancelledLinesPane),
  own('forecast', 'sales', () => forecast().ForecastPane),
  {
    id: 'zreports',
    group: 'cash',
    load: () => shiftHistory().ZHistoryPane,
    open: (period) => (period ? openZHistory(period) : openView('riwayatShift')),
  },
  { id: 'xShift', group: 'cash', load: () => runningShift().ShiftView, open: () => openView('shift') },
  {
    id: 'pengeluaran',
    group: 'cash',
    load: () => spending().SpendingPane,
    // The days are chosen before the view opens, so that it opens with them.
    open(period) {
      if (period) chooseSpendingDays(period);
      openView('pengeluaran');
    },
  },
  own('cashStatement', 'cash', () => cashStatement().CashStatementPane),
  own('operasional', 'cash', () => operasional().OperasionalPane),
  own('pb1', 'tax', () => pb1().Pb1Pane),
  own('taxPayable', 'tax', () => taxPayable().TaxPayablePane),
  own('reconciliation', 'tax', () => reconciliation().MonthReconciliationPane),
  { id: 'expiry', group: 'stock', load: () => expiry().ExpiryView, open: () => openStock('expiry') },
  {
    ...own('stockMovement', 'stock', () => stockMovement().StockMovementView),
    // Shares its screen, its days and the filter with the shrink entry. The filter is therefore
    // set to false here rather than left out, or a visit after shrink would still show losses
    // only. This function comes after the spread, so it replaces the one that own has made.
    open(period) {
      if (period) stockDays.choose(period);
      showsOnlyLost.set(false);
      openReport('stockMovement', period);
    },
  },
  {
    ...own('shrink', 'stock', () => stockMovement().StockMovementView),
    // The same screen with the filter on. Days and filter are both set before the report opens,
    // and the period goes on to openReport as well.
    open(period) {
      if (period) stockDays.choose(period);
      showsOnlyLost.set(true);
      openReport('shrink', period);
    },
  },
  own('stockValue', 'stock', () => stockValue().StockValuePane),
  own('deadStock', 'stock', () => deadStock().DeadStockPane),
  own('ingredientUsage', 'stock', () => ingredientUsage().IngredientUsagePane),
  own('points', 'customers', () => points().PointsPane),
  own('saldo', 'customers', () => saldo().SaldoPane),
  own('cohorts', 'customers', () => cohorts().CohortsPane),
  own('rfm', 'customers', () => rfm().RfmPane),
  {
    ...own('rental', 'services', () => rental().RentalPane),
    // Takes only the id from the outlet; whether it rents is read from the rental settings in the
    // second argument, which may be null.
    isFor: ({ id }, rentals) => rentsAt(rentals, id),
  },
  {
    ...own('petugas', 'services', () => staffRecap().StaffRecapPane),
    // One of the two modules is enough: an outlet with antrian off and booking on still gets the
    // recap.
    isFor: (outlet) => ['antrian', 'booking'].some((key) => moduleState(outlet, key) === 'on'),
  },
  {
    ...own('booking', 'services', () => bookings().BookingReportPane),
    // Stricter than the recap above: antrian alone doesn't bring this one.
    isFor: (outlet) => moduleState(outlet, 'booking') === 'on',
  },
  { ...own('members', 'services', () => members().MembersPane), isFor: memberOn },
  { ...own('paket', 'services', () => packs().PaketPane), isFor: paketSesiOn },
  { ...own('kelas', 'services', () => classes().KelasPane), isFor: kelasOn },
  own('pl', 'books', () => pl().PlPane),
  { ...own('cashFlow', 'books', () => cashFlow().CashFlowPane), isOfBusiness: true },
  { ...own('balanceSheet', 'books', () => balanceSheet().BalanceSheetPane), isOfBusiness: true },
  { ...own('trialBalance', 'books', () => trialBalance().TrialBalancePane), isOfBusiness: true },
  own('ledger', 'books', () => ledger().LedgerPane),
  own('arAging', 'books', () => arAging().ArAgingPane),
  own('apAging', 'books', () => apAging().ApAgingPane),
  own('auditLog', 'books', () => auditLog().AuditLogPane),
];

/**
 * In these loaders typeof import is a type only and is gone at run time, while require runs the
 * module at the first call and hands back the same module afterwards. What require returns is
 * untyped, so the compiler doesn't notice if the two paths differ; change them together. The path
 * is written out because the bundler has to find it without running the code.
 */
const itemMargin = (): typeof import('../reports/items/ItemMarginPane') =>
  require('../reports/items/ItemMarginPane');
const discounts = (): typeof import('../reports/losses/DiscountsPane') =>
  require('../reports/losses/DiscountsPane');
const cancelledLines = (): typeof import('../reports/losses/CancelledLinesPane') =>
  require('../reports/losses/CancelledLinesPane');
const forecast = (): typeof import('../reports/sales/ForecastPane') =>
  require('../reports/sales/ForecastPane');
const stockValue = (): typeof import('../reports/stock/StockValuePane') =>
  require('../reports/stock/StockValuePane');
const deadStock = (): typeof import('../reports/stock/DeadStockPane') =>
  require('../reports/stock/DeadStockPane');
const ingredientUsage = (): typeof import('../stock/usage/IngredientUsagePane') =>
  require('../stock/usage/IngredientUsagePane');
const points = (): typeof import('../reports/customers/PointsPane') =>
  require('../reports/customers/PointsPane');
const saldo = (): typeof import('../reports/customers/SaldoPane') =>
  require('../reports/customers/SaldoPane');
const cohorts = (): typeof import('../reports/customers/CohortsPane') =>
  require('../reports/customers/CohortsPane');
const rfm = (): typeof import('../reports/customers/RfmPane') => require('../reports/customers/RfmPane');
const rental = (): typeof import('../reports/rental/RentalPane') => require('../reports/rental/RentalPane');
const staffRecap = (): typeof import('../reports/services/StaffRecapPane') =>
  require('../reports/services/StaffRecapPane');
const bookings = (): typeof import('../reports/services/BookingReportPane') =>
  require('../reports/services/BookingReportPane');
const members = (): typeof import('../reports/services/MembersPane') =>
  require('../reports/services/MembersPane');
const packs = (): typeof import('../reports/services/PaketPane') => require('../reports/services/PaketPane');
const classes = (): typeof import('../reports/services/KelasPane') =>
  require('../reports/services/KelasPane');
const pl = (): typeof import('../reports/books/PlPane') => require('../reports/books/PlPane');
const cashFlow = (): typeof import('../reports/books/CashFlowPane') =>
  require('../reports/books/CashFlowPane');
const balanceSheet = (): typeof import('../reports/books/BalanceSheetPane') =>
  require('../reports/books/BalanceSheetPane');
const trialBalance = (): typeof import('../reports/books/TrialBalancePane') =>
  require('../reports/books/TrialBalancePane');
const ledger = (): typeof import('../reports/books/LedgerPane') => require('../reports/books/LedgerPane');
const arAging = (): typeof import('../reports/books/ArAgingPane') => require('../reports/books/ArAgingPane');
const apAging = (): typeof import('../reports/books/ApAgingPane') => require('../reports/books/ApAgingPane');
const auditLog = (): typeof import('../reports/losses/AuditLogPane') =>
  require('../reports/losses/AuditLogPane');
const cashStatement = (): typeof import('../reports/cash/CashStatementPane') =>
  require('../reports/cash/CashStatementPane');
const operasional = (): typeof import('../reports/cash/OperasionalPane') =>
  require('../reports/cash/OperasionalPane');
const taxPayable = (): typeof import('../reports/taxes/TaxPayablePane') =>
  require('../reports/taxes/TaxPayablePane');
const reconciliation = (): typeof import('../reports/taxes/MonthReconciliationPane') =>
  require('../reports/taxes/MonthReconciliationPane');
const pb1 = (): typeof import('../reports/taxes/Pb1Pane') => require('../reports/taxes/Pb1Pane');
/**
 * This loader and the four after it serve entries without isOwnView, so the map at the end leaves
 * them out; their screens are reached under other view names.
 */
const salesReport = (): typeof import('../reports/sales/SalesReportPane') =>
  require('../reports/sales/SalesReportPane');
const shiftHistory = (): typeof import('../reports/shifts/ZHistoryPane') =>
  require('../reports/shifts/ZHistoryPane');
const runningShift = (): typeof import('../shift/running/ShiftView') => require('../shift/running/ShiftView');
const spending = (): typeof import('../reports/spending/SpendingPane') =>
  require('../reports/spending/SpendingPane');
const expiry = (): typeof import('../stock/expiry/ExpiryView') => require('../stock/expiry/ExpiryView');
/**
 * Two entries load through this one, and the module still runs only once.
 */
const stockMovement = (): typeof import('../stock/movement/StockMovementView') =>
  require('../stock/movement/StockMovementView');

/**
 * The place is set first, so that the stock view opens on it.
 */
function openStock(place: StockPlace): void {
  openStockPlace(place);
  openView('stok');
}

/** A report that has a view of the till to itself. */
export function reportView(id: ReportId): ShellView {
  // The assertion relies on the list having an entry for the id; with none, taking load out of
  // undefined throws. Load is only picked here, not called.
  const { load } = reportPanes.find((pane) => pane.id === id)!;
  return {
    // Later draws get the same component back, since the module is kept, so React doesn't mount
    // the report anew each time.
    component: () => createElement(load()),
    // The bar is told the id because the component alone can't tell stockMovement from shrink.
    bar: () => createElement(ReportBar, { id }),
    needs: TILL_REPORT_CAPS[id],
  };
}

/**
 * Has to stand below the list, as it is built from it while the module loads. The key for
 * stockMovement, for example, is laporan-stockMovement.
 */
export const reportViews: ShellViews = Object.fromEntries(
  reportPanes.filter(({ isOwnView }) => isOwnView).map(({ id }) => [reportViewKey(id), reportView(id)]),
);
