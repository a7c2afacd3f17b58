import type { CapabilityKey } from '@meradin/domain/access/matrix';
import type { ComponentType } from 'react';
import { MemberMoneyPanel } from '../../customers/settings/MemberMoneyPanel';
import { I, type IconComponent } from '../../kit/icons/I';
import { StationsPanel } from '../../kitchen/stations/StationsPanel';
import { PrinterPanel } from '../../printer/panel/PrinterPanel';
import { RentalPanel } from '../../rental/settings/RentalPanel';
import { AccountPanel } from '../../session/account/AccountPanel';
import { ShiftPanel } from '../../shift/settings/ShiftPanel';
import { SiteOrdersPanel } from '../../siteRequests/settings/SiteOrdersPanel';
import { GuestPanel } from '../../tableMode/panel/GuestPanel';
import { TablesPanel } from '../../tables/settings/TablesPanel';
import { UsersPanel } from '../../team/UsersPanel';
import { DiscountPanel } from './discount/DiscountPanel';
import { DisplayPanel } from './display/DisplayPanel';
import { KdsPanel } from './kitchen/KdsPanel';
import { OrderingPanel } from './ordering/OrderingPanel';
import { OutletPanel } from './outlet/OutletPanel';
import { PaymentsPanel } from './payments/PaymentsPanel';
import { ReceiptPanel } from './receipt/ReceiptPanel';
import { TaxPanel } from './tax/TaxPanel';
import { TilesPanel } from './tiles/TilesPanel';

export interface SettingsPanel {
  id: string;
  labelKey: string;
  icon: IconComponent;
  /** Listed only for people who hold it. */
  needs?: CapabilityKey;
  /** About kitchens and tables, which shops don't have. */
  forCafes?: true;
  /** Draws cards one below the other; the page around it scrolls. */
  component: ComponentType;
  /** It has the whole stage for itself, and its own way back to the list. */
  fillsStage?: true;
}

/** In the order in which they are listed, one line for each. */
export const settingsPanels: readonly SettingsPanel[] = [
  {
    id: 'outlet',
    labelKey: 'outletSettings.panel',
    icon: I.Store,
    needs: 'settings.outlet.manage',
    component: OutletPanel,
  },
  {
    id: 'rental',
    forCafes: true,
    labelKey: 'rental.panel',
    icon: I.Clock,
    needs: 'rental.config.manage',
    component: RentalPanel,
    fillsStage: true,
  },
  { id: 'users', labelKey: 'team.panel', icon: I.Users, needs: 'staff.manage', component: UsersPanel },
  { id: 'printer', labelKey: 'printerCard.panel', icon: I.Print, component: PrinterPanel },
  {
    id: 'kds',
    labelKey: 'kdsSettings.panel',
    icon: I.Coffee,
    needs: 'settings.outlet.manage',
    forCafes: true,
    component: KdsPanel,
  },
  { id: 'stations', labelKey: 'stationBoard.panel', icon: I.ChefHat, component: StationsPanel },
  {
    id: 'display',
    labelKey: 'settings.display.panel',
    icon: I.Monitor,
    needs: 'settings.outlet.manage',
    component: DisplayPanel,
  },
  {
    id: 'ordering',
    labelKey: 'ordering.panel',
    icon: I.Plate,
    needs: 'settings.outlet.manage',
    forCafes: true,
    component: OrderingPanel,
  },
  {
    id: 'tables',
    labelKey: 'tablesPanel.title',
    icon: I.Table,
    needs: 'settings.tables.manage',
    forCafes: true,
    component: TablesPanel,
  },
  {
    id: 'guest',
    labelKey: 'guest.panel',
    icon: I.BookOpen,
    needs: 'settings.outlet.manage',
    component: GuestPanel,
  },
  {
    id: 'siteOrders',
    labelKey: 'siteOrderSettings.title',
    icon: I.Globe,
    needs: 'settings.outlet.manage',
    forCafes: true,
    component: SiteOrdersPanel,
  },
  {
    id: 'tiles',
    labelKey: 'tiles.panel',
    icon: I.Grid,
    needs: 'settings.outlet.manage',
    component: TilesPanel,
  },
  { id: 'payments', labelKey: 'settings.payments.panel', icon: I.Wallet, component: PaymentsPanel },
  {
    id: 'memberMoney',
    labelKey: 'memberMoney.panel',
    icon: I.Users,
    needs: 'settings.permissions.manage',
    component: MemberMoneyPanel,
  },
  {
    id: 'shift',
    labelKey: 'shiftSettings.panel',
    icon: I.Cash,
    needs: 'settings.outlet.manage',
    component: ShiftPanel,
  },
  { id: 'tax', labelKey: 'settings.tax.panel', icon: I.Percent, component: TaxPanel },
  {
    id: 'receipt',
    labelKey: 'receiptSettings.panel',
    icon: I.Receipt,
    needs: 'settings.receipt.edit',
    component: ReceiptPanel,
  },
  {
    id: 'discount',
    labelKey: 'discountLimit.panel',
    icon: I.Tag,
    needs: 'settings.permissions.manage',
    component: DiscountPanel,
  },
  { id: 'account', labelKey: 'account.panel', icon: I.User, component: AccountPanel },
];
