import { preorderBoard } from '../api/preorder/board';
import { openTitipan } from '../api/titipan/board';
import { BundlesView } from '../catalog/bundles/BundlesView';
import { MenuView } from '../catalog/menu/MenuView';
import { soldCourses } from '../courses/soldCourses';
import { MembersView } from '../customers/book/MembersView';
import { DashboardView } from '../dashboard/DashboardView';
import { ClockPanel } from '../hr/clock/ClockPanel';
import { OnlineOrdersView } from '../marketplace/OnlineOrdersView';
import { ActiveOrdersView } from '../orderBoard/ActiveOrdersView';
import { PreorderBar, PreorderView } from '../preorder/PreorderView';
import { PromoView } from '../promo/manage/PromoView';
import { PetugasPanel } from '../service/payouts/PetugasPanel';
import type { ShellViews } from '../shell/currentView';
import { MARKETPLACE_RELEASE } from '../shell/releaseSwitches';
import { REPORT_ENTRY_CAPS } from '../shell/tablet/navEntries';
import { ShiftView } from '../shift/running/ShiftView';
import { SHIFT_VIEW_CAPS } from '../shift/running/shiftViewCaps';
import { StockBar } from '../stock/StockBar';
import { StockView } from '../stock/StockView';
import { SyncQueueView } from '../sync/SyncQueueView';
import { ParkedView } from '../till/order/ParkedView';
import { SellView } from '../till/SellView';
import { TitipanBar, TitipanView } from '../titipan/TitipanView';
import { TransactionsView } from '../transactions/list/TransactionsView';
import { BillsView } from './bills/BillsView';
import { CheckinBar, CheckinView } from './checkin/CheckinView';
import { PlacesView } from './PlacesView';
import { PrinterView } from './PrinterView';
import { ReportsView } from './ReportsView';
import { reportView, reportViews } from './reportPanes';
import { ScheduleView } from './schedule/ScheduleView';
import { scheduleTabs } from './schedule/scheduleTabs';
import { SettingsView } from './settings/SettingsView';

/**
 * What the till can show, one line for each view.
 * Rail, tab bar and the phone's lists have an entry as soon as its view stands here.
 */
export const tillViews: ShellViews = {
  kasir: { component: SellView, stays: true, needs: 'sales.order.create' },
  meja: { component: PlacesView, needs: 'sales.order.create' },
  checkin: {
    component: CheckinView,
    bar: CheckinBar,
    needs: 'member.checkin.record',
    module: 'member_bulanan',
  },
  ...(scheduleTabs.length > 0 && {
    jadwal: { component: ScheduleView, module: scheduleTabs.map(({ module }) => module) },
  }),
  titipan: {
    component: TitipanView,
    bar: TitipanBar,
    needs: 'sales.order.create',
    module: 'titipan',
    open: openTitipan,
  },
  preorder: {
    component: PreorderView,
    bar: PreorderBar,
    needs: 'sales.order.create',
    module: 'pre_order',
    open: preorderBoard.open,
  },
  tagihan: {
    component: BillsView,
    needs: 'sales.order.create',
    module: 'member_bulanan',
    about: soldCourses,
  },
  'pesanan-aktif': { component: ActiveOrdersView },
  ...(MARKETPLACE_RELEASE.till && {
    online: { component: OnlineOrdersView, needs: 'marketplace.orders.process' },
  }),
  komisi: {
    component: PetugasPanel,
    needs: 'service.commission.pay',
    orWithPin: true,
    verticals: ['service'],
  },
  parkir: { component: ParkedView, needs: 'sales.order.create' },
  stok: { component: StockView, bar: StockBar, needs: 'inventory.adjust', orWithPin: true },
  transaksi: { component: TransactionsView },
  'member-bon': { component: MembersView, needs: 'sales.order.create' },
  absen: { component: ClockPanel, module: 'absensi' },
  dasbor: { component: DashboardView, needs: 'report.dashboard.view' },
  laporan: { component: ReportsView, needs: REPORT_ENTRY_CAPS },
  penjualan: reportView('salesReport'),
  pengeluaran: reportView('pengeluaran'),
  riwayatShift: reportView('zreports'),
  ...reportViews,
  shift: { component: ShiftView, needs: SHIFT_VIEW_CAPS },
  sinkron: { component: SyncQueueView },
  printer: { component: PrinterView },
  menu: { component: MenuView, needs: 'menu.item.edit' },
  paket: { component: BundlesView, needs: 'menu.item.edit' },
  promo: { component: PromoView, needs: 'promotion.manage' },
  pengaturan: { component: SettingsView },
};
