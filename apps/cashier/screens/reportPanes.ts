import type { ReportPeriod } from '@meradin/domain/schedule/reportPeriod';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { type ComponentType, createElement } from 'react';
import { type ReportId, TILL_REPORT_CAPS } from '../reports/load/reportIds';
import { openSalesReport } from '../reports/period/chosenPeriod';
import { openZHistory } from '../reports/shifts/openZHistory';
import { chooseSpendingDays } from '../reports/spending/spendingDays';
import { stockDays } from '../reports/stock/stockLosses';
import { openView, type ShellView } from '../shell/currentView';
import { openStockPlace, type StockPlace } from '../stock/stockPlace';

export interface ReportPane {
  /** `reportIds.ts` has the right that it takes. */
  id: ReportId;
  group: 'sales' | 'cash' | 'tax' | 'stock' | 'customers' | 'services' | 'books';
  /** Which outlets it has something to tell about; without it all. */
  isFor?: (outlet: Outlet) => boolean;
  /** Its code runs when it is first opened. */
  load: () => ComponentType;
  /** Leads to where it stands, with these days or those that were looked at last. */
  open: (period?: ReportPeriod) => void;
}

/** All reports, one entry each, in the order in which they are listed. */
export const reportPanes: readonly ReportPane[] = [
  {
    id: 'salesReport',
    group: 'sales',
    load: () => salesReport().SalesReportPane,
    open: (period) => (period ? openSalesReport(period) : openView('penjualan')),
  },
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
    open(period) {
      if (period) chooseSpendingDays(period);
      openView('pengeluaran');
    },
  },
  { id: 'expiry', group: 'stock', load: () => expiry().ExpiryView, open: () => openStock('expiry') },
  {
    id: 'stockMovement',
    group: 'stock',
    load: () => stockMovement().StockMovementView,
    open(period) {
      if (period) stockDays.choose(period);
      openStock('movement');
    },
  },
];

const salesReport = (): typeof import('../reports/sales/SalesReportPane') =>
  require('../reports/sales/SalesReportPane');
const shiftHistory = (): typeof import('../reports/shifts/ZHistoryPane') =>
  require('../reports/shifts/ZHistoryPane');
const runningShift = (): typeof import('../shift/running/ShiftView') => require('../shift/running/ShiftView');
const spending = (): typeof import('../reports/spending/SpendingPane') =>
  require('../reports/spending/SpendingPane');
const expiry = (): typeof import('../stock/expiry/ExpiryView') => require('../stock/expiry/ExpiryView');
const stockMovement = (): typeof import('../stock/movement/StockMovementView') =>
  require('../stock/movement/StockMovementView');

function openStock(place: StockPlace): void {
  openStockPlace(place);
  openView('stok');
}

/** A report that has a view of the till to itself. */
export function reportView(id: ReportId): ShellView {
  const { load } = reportPanes.find((pane) => pane.id === id)!;
  return { component: () => createElement(load()), needs: TILL_REPORT_CAPS[id] };
}
