/*
 * Declares the panels of the settings as plain data: what each is called, the component that draws
 * it, and the conditions under which someone gets to see it. Nothing is filtered here; the list is
 * the same for everybody, and whoever reads it has to apply rights, kind of business and features.
 * An entry without conditions, such as the one for payments, sets no limit of its own. The
 * marketplace entry is the exception: a release switch decides once, when the module loads,
 * whether it is in the list at all.
 */
import type { CapabilityKey } from '@meradin/domain/access/matrix';
import type { OutletModuleKey } from '@meradin/wire/outlet/outletModules';
import type { Outlet, Vertical } from '@meradin/wire/outlet/outlets';
import type { ComponentType } from 'react';
import { ClassesPanel } from '../../classes/ClassesPanel';
import { MemberMoneyPanel } from '../../customers/settings/MemberMoneyPanel';
import { EmployeesPanel } from '../../hr/office/EmployeesPanel';
import { I, type IconComponent } from '../../kit/icons/I';
import { StationsPanel } from '../../kitchen/stations/StationsPanel';
import { MarketplacePanel } from '../../marketplace/MarketplacePanel';
import { MembersPanel } from '../../membership/settings/MembersPanel';
import { SetupPanel } from '../../onboarding/checklist/SetupPanel';
import { PackagesPanel } from '../../packs/PackagesPanel';
import { StampsPanel } from '../../packs/StampsPanel';
import { PreorderPanel } from '../../preorder/terms/PreorderPanel';
import { PrinterPanel } from '../../printer/panel/PrinterPanel';
import { RentalPanel } from '../../rental/settings/RentalPanel';
import { PetugasPanel } from '../../service/payouts/PetugasPanel';
import { AccountPanel } from '../../session/account/AccountPanel';
import { MARKETPLACE_RELEASE } from '../../shell/releaseSwitches';
import { ShiftPanel } from '../../shift/settings/ShiftPanel';
import { SiteOrdersPanel } from '../../siteRequests/settings/SiteOrdersPanel';
import { GuestPanel } from '../../tableMode/panel/GuestPanel';
import { TablesPanel } from '../../tables/settings/TablesPanel';
import { UsersPanel } from '../../team/UsersPanel';
import { BookingSettings } from './BookingSettings';
import { DiscountPanel } from './discount/DiscountPanel';
import { DisplayPanel } from './display/DisplayPanel';
import { DropoffsPanel } from './dropoffs/DropoffsPanel';
import { FeaturesPanel } from './features/FeaturesPanel';
import { HelpPanel } from './help/HelpPanel';
import { HiburanPanel } from './hiburan/HiburanPanel';
import { KdsPanel } from './kitchen/KdsPanel';
import { OrderingPanel } from './ordering/OrderingPanel';
import { OutletPanel } from './outlet/OutletPanel';
import { PaymentsPanel } from './payments/PaymentsPanel';
import { QueuePanel } from './queue/QueuePanel';
import { ReceiptPanel } from './receipt/ReceiptPanel';
import { TaxPanel } from './tax/TaxPanel';
import { TilesPanel } from './tiles/TilesPanel';
import { TillsPanel } from './tills/TillsPanel';

/**
 * The source of the group names: `as const` keeps them as literals, so the type of `group` follows
 * from this line and an entry with an unknown group does not compile. A new group therefore starts
 * here. The list below has a "device" panel after the one for help when the marketplace is
 * released, so panels have to be collected by their `group`; starting a new group wherever the
 * value changes would give "device" twice.
 */
export const PANEL_GROUPS = ['store', 'team', 'device', 'help'] as const;

/**
 * Conditions are optional and stand side by side. The entry for pre-orders, for example, names a
 * right (`settings.outlet.manage`), a feature (`pre_order`) and a kind of business (`retail`).
 * Within `needs` or `module` a list means that one match is enough, so `petugas` is for people
 * with any of its three rights. The flags have the type `true`, so they are either set or left
 * out, and leaving one out means no. The component takes no props: a panel has to fetch its
 * outlet, session and data by itself, which also lets tests render one alone.
 */
export interface SettingsPanel {
  /**
   * Has to be unique, and other code refers to it as a bare string: the search matches its index
   * entries by it, looks up extra words under `settings.words.` plus this id, and uses it as the
   * key of a result. Opening a panel goes by it too, as in `requestSettingsPanel('receipt')`. The
   * type is only `string`, so the compiler won't notice a reference that was missed in a rename.
   * Changing 'features', for instance, would silently stop the search from finding features by
   * their names.
   */
  id: string;
  /**
   * Indexing the tuple type by `number` gives the union of its members, here 'store', 'team',
   * 'device' or 'help'.
   */
  group: (typeof PANEL_GROUPS)[number];
  /**
   * A key for the translations, not text to show. The search passes it through `shopKey` with the
   * kind of business before translating, so the same panel may be called differently in a shop and
   * in a café. `subKey` is translated there directly, without that step. A key that has no text
   * comes back from `t` as it is, so a misspelt one would appear on the screen as its own name.
   */
  labelKey: string;
  /** What is behind it, for the list of a phone. */
  subKey: string;
  /**
   * The component itself and not a drawn element, so that whoever lists the panels chooses size
   * and colour where the icon is drawn.
   */
  icon: IconComponent;
  /** Listed only for people who hold it; of several rights, any one will do. */
  needs?: CapabilityKey | readonly CapabilityKey[];
  /** Also for those who need a manager's PIN for it; the panel asks for one. */
  orWithPin?: true;
  /** Without them every kind of business has it. */
  verticals?: readonly Vertical[];
  /** The feature of the outlet that brings it; of several, any one will do. */
  module?: OutletModuleKey | readonly OutletModuleKey[];
  /** Whatever else decides whether an outlet has it. */
  shown?: (outlet: Outlet) => boolean;
  /** Draws cards one below the other; the page around it scrolls. */
  component: ComponentType;
  /** All of it works without a connection, or it says itself what doesn't. */
  worksOffline?: true;
  /** It has the whole stage for itself, and its own way back to the list. */
  fillsStage?: true;
}

/**
 * One heading with the panels below it, the shape that a list on screen needs, whereas
 * `settingsPanels` is flat. It can be built from the panels left after filtering, so a group need
 * not hold all that are declared for it.
 */
export interface SettingsGroup {
  /**
   * A free string, unlike `group` above: the compiler doesn't tie it to the names in
   * `PANEL_GROUPS`, so a group's name and its heading have to be matched by the code that builds
   * this.
   */
  title: string;
  /**
   * Read-only, as the entries are shared with the list below: narrowing a group down means making
   * a new array, never removing from this one.
   */
  panels: readonly SettingsPanel[];
}

/** Group by group, in the order in which they are listed. */
export const settingsPanels: readonly SettingsPanel[] = [
  {
    id: 'features',
    group: 'store',
    labelKey: 'fitur.panel',
    subKey: 'settings.sub.features',
    icon: I.Toggle,
    needs: ['settings.outlet.manage', 'settings.tax.edit'],
    verticals: ['retail', 'service'],
    component: FeaturesPanel,
  },
  {
    id: 'outlet',
    group: 'store',
    labelKey: 'outletSettings.panel',
    subKey: 'settings.sub.outlet',
    icon: I.Store,
    needs: 'settings.outlet.manage',
    component: OutletPanel,
  },
  {
    id: 'setup',
    group: 'store',
    labelKey: 'setupList.title',
    subKey: 'setupList.sub',
    icon: I.Sparkles,
    needs: 'settings.outlet.vertical',
    component: SetupPanel,
  },
  {
    id: 'ordering',
    group: 'store',
    labelKey: 'ordering.panel',
    subKey: 'settings.sub.ordering',
    icon: I.Plate,
    needs: 'settings.outlet.manage',
    verticals: ['fnb'],
    component: OrderingPanel,
  },
  {
    id: 'tables',
    group: 'store',
    labelKey: 'tablesPanel.title',
    subKey: 'settings.sub.tables',
    icon: I.Table,
    needs: 'settings.tables.manage',
    verticals: ['fnb'],
    component: TablesPanel,
  },
  {
    id: 'guest',
    group: 'store',
    labelKey: 'guest.panel',
    subKey: 'settings.sub.guest',
    icon: I.BookOpen,
    needs: 'settings.outlet.manage',
    component: GuestPanel,
  },
  {
    id: 'siteOrders',
    group: 'store',
    labelKey: 'siteOrderSettings.title',
    subKey: 'settings.sub.siteOrders',
    icon: I.Globe,
    needs: 'settings.outlet.manage',
    verticals: ['fnb'],
    component: SiteOrdersPanel,
  },
  {
    id: 'rental',
    group: 'store',
    verticals: ['fnb'],
    labelKey: 'rental.panel',
    subKey: 'settings.sub.rental',
    icon: I.Clock,
    needs: 'rental.config.manage',
    component: RentalPanel,
    fillsStage: true,
  },
  {
    id: 'booking',
    group: 'store',
    labelKey: 'booking.set.panel',
    subKey: 'booking.set.sub',
    icon: I.Calendar,
    needs: 'settings.outlet.manage',
    module: 'booking',
    component: BookingSettings,
  },
  {
    id: 'titipan',
    group: 'store',
    labelKey: 'dropoff.set.panel',
    subKey: 'dropoff.set.sub',
    icon: I.Bag,
    needs: 'settings.outlet.manage',
    module: 'titipan',
    component: DropoffsPanel,
  },
  {
    id: 'preorder',
    group: 'store',
    labelKey: 'preorderTerms.panel',
    subKey: 'preorderTerms.sub',
    icon: I.Calendar,
    needs: 'settings.outlet.manage',
    module: 'pre_order',
    verticals: ['retail'],
    component: PreorderPanel,
  },
  {
    id: 'queue',
    group: 'store',
    labelKey: 'queueSettings.panel',
    subKey: 'settings.sub.queue',
    icon: I.ListOrdered,
    needs: 'settings.outlet.manage',
    module: 'antrian',
    component: QueuePanel,
  },
  {
    id: 'payments',
    group: 'store',
    labelKey: 'settings.payments.panel',
    subKey: 'settings.sub.payments',
    icon: I.Wallet,
    component: PaymentsPanel,
  },
  {
    id: 'memberMoney',
    group: 'store',
    labelKey: 'memberMoney.panel',
    subKey: 'settings.sub.memberMoney',
    icon: I.Users,
    needs: 'settings.permissions.manage',
    component: MemberMoneyPanel,
  },
  {
    id: 'members',
    group: 'store',
    labelKey: 'mbr.set.panel',
    subKey: 'mbr.set.sub',
    icon: I.Scan,
    needs: 'settings.outlet.manage',
    module: 'member_bulanan',
    component: MembersPanel,
  },
  {
    id: 'packages',
    group: 'store',
    labelKey: 'paketSesi.set.panel',
    subKey: 'paketSesi.set.sub',
    icon: I.Layers,
    needs: 'settings.outlet.manage',
    module: 'paket_sesi',
    component: PackagesPanel,
  },
  {
    id: 'classes',
    group: 'store',
    labelKey: 'kelas.set.panel',
    subKey: 'kelas.set.sub',
    icon: I.Calendar,
    needs: 'settings.outlet.manage',
    module: 'jadwal_kelas',
    component: ClassesPanel,
  },
  {
    id: 'stamps',
    group: 'store',
    labelKey: 'stamp.set.panel',
    subKey: 'stamp.set.sub',
    icon: I.Gift,
    needs: 'settings.outlet.manage',
    module: 'kartu_stempel',
    component: StampsPanel,
  },
  {
    id: 'tax',
    group: 'store',
    labelKey: 'settings.tax.panel',
    subKey: 'settings.sub.tax',
    icon: I.Percent,
    component: TaxPanel,
  },
  {
    id: 'hiburan',
    group: 'store',
    labelKey: 'hiburan.panel',
    subKey: 'settings.sub.hiburan',
    icon: I.Ticket,
    needs: 'settings.tax.edit',
    module: 'pajak_hiburan',
    component: HiburanPanel,
  },
  {
    id: 'receipt',
    group: 'store',
    labelKey: 'receiptSettings.panel',
    subKey: 'settings.sub.receipt',
    icon: I.Receipt,
    needs: 'settings.receipt.edit',
    component: ReceiptPanel,
  },
  {
    id: 'discount',
    group: 'store',
    labelKey: 'discountLimit.panel',
    subKey: 'settings.sub.discount',
    icon: I.Tag,
    needs: 'settings.permissions.manage',
    component: DiscountPanel,
  },
  {
    id: 'petugas',
    group: 'team',
    verticals: ['service'],
    labelKey: 'payouts.title',
    subKey: 'payouts.panelHint',
    icon: I.Percent,
    needs: ['service.commission.pay', 'service.commission.view', 'service.staff.manage'],
    orWithPin: true,
    component: PetugasPanel,
    fillsStage: true,
    worksOffline: true,
  },
  {
    id: 'karyawan',
    group: 'team',
    labelKey: 'hr.office.title',
    subKey: 'hr.office.sub',
    icon: I.Fingerprint,
    needs: ['hr.attendance.view', 'hr.employee.manage', 'hr.face.enrol'],
    component: EmployeesPanel,
    fillsStage: true,
  },
  {
    id: 'users',
    group: 'team',
    labelKey: 'team.panel',
    subKey: 'settings.sub.users',
    icon: I.Users,
    needs: 'staff.manage',
    component: UsersPanel,
  },
  {
    id: 'shift',
    group: 'team',
    labelKey: 'shiftSettings.panel',
    subKey: 'settings.sub.shift',
    icon: I.Cash,
    needs: 'settings.outlet.manage',
    component: ShiftPanel,
  },
  {
    id: 'account',
    group: 'team',
    labelKey: 'account.panel',
    subKey: 'settings.sub.account',
    icon: I.User,
    component: AccountPanel,
  },
  {
    id: 'printer',
    group: 'device',
    labelKey: 'printerCard.panel',
    subKey: 'settings.sub.printer',
    icon: I.Print,
    component: PrinterPanel,
  },
  {
    id: 'kds',
    group: 'device',
    labelKey: 'kdsSettings.panel',
    subKey: 'settings.sub.kds',
    icon: I.Coffee,
    needs: 'settings.outlet.manage',
    verticals: ['fnb'],
    component: KdsPanel,
  },
  {
    id: 'stations',
    group: 'device',
    labelKey: 'stationBoard.panel',
    subKey: 'settings.sub.stations',
    icon: I.ChefHat,
    verticals: ['fnb'],
    component: StationsPanel,
  },
  {
    id: 'tiles',
    group: 'device',
    labelKey: 'tiles.panel',
    subKey: 'settings.sub.tiles',
    icon: I.Grid,
    worksOffline: true,
    component: TilesPanel,
  },
  {
    id: 'tills',
    group: 'device',
    labelKey: 'tills.panel',
    subKey: 'settings.sub.tills',
    icon: I.Lock,
    needs: 'settings.outlet.manage',
    component: TillsPanel,
  },
  {
    id: 'display',
    group: 'device',
    labelKey: 'settings.display.panel',
    subKey: 'settings.sub.display',
    icon: I.Monitor,
    needs: 'settings.outlet.manage',
    component: DisplayPanel,
  },
  {
    id: 'help',
    group: 'help',
    labelKey: 'help.panel',
    subKey: 'help.sub',
    icon: I.Help,
    worksOffline: true,
    component: HelpPanel,
  },
  ...(MARKETPLACE_RELEASE.till
    ? [
        {
          id: 'marketplace',
          group: 'device',
          labelKey: 'mkord.till.title',
          subKey: 'mkord.till.settings.desc',
          icon: I.Truck,
          needs: 'marketplace.orders.process',
          verticals: ['retail'],
          component: MarketplacePanel,
        } as const,
      ]
    : []),
];
