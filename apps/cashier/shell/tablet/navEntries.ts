/*
 * Builds the navigation lists of the till, with one builder for each of two kinds of business.
 * Each builder writes its entries as rows in the order in which they appear, and each row says
 * whether it is shown. A common helper drops the hidden rows and turns the word of the others into
 * translation keys, by a pattern that the builder passes in.
 */
import { I, type IconComponent } from '../../kit/icons/I';

/**
 * The key picks the view and doesn't depend on the wording: a label may change with the business
 * while the entry still opens the same view.
 */
export interface NavEntry {
  /** Of the view that it opens. */
  key: string;
  icon: IconComponent;
  labelKey: string;
  /** The long form, read aloud. */
  a11yKey: string;
  /**
   * Left out when there is nothing to count, so it is never 0.
   */
  badge?: number;
}

/**
 * Key and word are apart because they can differ: 'pesanan-aktif' takes its texts from 'pesanan'.
 */
type Row = [key: string, word: string, icon: IconComponent, shown: boolean, badge?: number];

/**
 * Filtering keeps the order of the rows. A badge of 0 becomes false, and spreading false adds no
 * property.
 */
const entries = (rows: Row[], keysOf: (word: string) => Pick<NavEntry, 'labelKey' | 'a11yKey'>): NavEntry[] =>
  rows
    .filter(([, , , shown]) => shown)
    .map(([key, word, icon, , badge = 0]) => ({
      key,
      icon,
      ...keysOf(word),
      ...(badge > 0 && { badge }),
    }));

/** What stands on the board: tables, or whatever else is rented. */
export type BoardWord = 'meja' | 'unit';

/**
 * Rows without a gate are shown to everyone; a closed gate removes its entry altogether instead of
 * disabling it.
 */
export interface FnbNavGates {
  menuEdit: boolean;
  bundleManage: boolean;
  promoManage: boolean;
  stockManage: boolean;
  rentalSettings: boolean;
  /**
   * Opens four entries at once: dasbor, laporan, penjualan and pengeluaran.
   */
  reportsAny: boolean;
}

/**
 * The board's word changes only the texts: with 'unit' the key stays 'meja' and the label comes
 * from sidebar.unit, read aloud from sidebar.unit.full. A timeUp of null counts as 0 and gives no
 * badge.
 */
export const buildFnbNav = (
  gates: FnbNavGates,
  badges: { newOrders: number; timeUp?: number | null; boardWord?: BoardWord },
): NavEntry[] =>
  entries(
    [
      ['kasir', 'kasir', I.ShoppingCart, true],
      ['meja', badges.boardWord ?? 'meja', I.Table, true, badges.timeUp ?? 0],
      ['pesanan-aktif', 'pesanan', I.Send, true, badges.newOrders],
      ['transaksi', 'transaksi', I.Receipt, true],
      ['member-bon', 'member', I.Users, true],
      ['menu', 'menu', I.Pencil, gates.menuEdit],
      ['paket', 'paket', I.Gift, gates.bundleManage],
      ['promo', 'promo', I.Percent, gates.promoManage],
      ['stok', 'stok', I.Box, gates.stockManage],
      ['sewa', 'sewa', I.Clock, gates.rentalSettings],
      ['dasbor', 'dasbor', I.Chart, gates.reportsAny],
      ['laporan', 'laporan', I.Rows, gates.reportsAny],
      ['penjualan', 'penjualan', I.Cash, gates.reportsAny],
      ['pengeluaran', 'pengeluaran', I.Wallet, gates.reportsAny],
    ],
    (word) => ({ labelKey: `sidebar.${word}`, a11yKey: `sidebar.${word}.full` }),
  );

/** How a business calls its features: the part of their texts' keys that says so. */
export interface FeatureWords {
  /**
   * The value ends up inside a translation key: 'kelas' gives retail.sidebar.jadwal.kelas and,
   * read aloud, retail.sidebar.jadwal.kelasFull. A new value therefore needs both texts.
   */
  jadwal: 'booking' | 'kelas';
  titipan: 'titipan' | 'servis' | 'pesanan';
}

export interface RetailNavGates extends Omit<FnbNavGates, 'rentalSettings'> {
  /** Of a salon or a laundry, which sells what it does. */
  services?: boolean;
  words: FeatureWords;
}

/**
 * For online orders 0 and null differ: 0 shows the entry without a badge, null or undefined hides
 * it. Selling services changes only the wording of 'menu', not its key or its gate.
 */
export const buildRetailNav = (
  gates: RetailNavGates,
  /** `online` are the orders of marketplaces, null without a shop on one. */
  badges: { parked: number; online?: number | null },
): NavEntry[] =>
  entries(
    [
      ['kasir', 'navCheckout', I.ShoppingCart, true],
      ['checkin', 'navCheckin', I.Scan, true],
      ['jadwal', `jadwal.${gates.words.jadwal}`, I.Calendar, true],
      ['titipan', `titipan.${gates.words.titipan}`, I.Bag, true],
      ['preorder', 'navPreorder', I.Calendar, true],
      ['tagihan', 'navBills', I.Receipt, true],
      ['online', 'navOnline', I.Truck, typeof badges.online === 'number', badges.online ?? 0],
      ['stok', 'navInventory', I.Box, gates.stockManage],
      ['parkir', 'navParked', I.Hold, true, badges.parked],
      ['transaksi', 'navSales', I.Receipt, true],
      ['member-bon', 'navMembers', I.Users, true],
      ['menu', gates.services ? 'navServices' : 'navProducts', I.Tag, gates.menuEdit],
      ['paket', 'navBundles', I.Gift, gates.bundleManage],
      ['promo', 'navPromo', I.Percent, gates.promoManage],
      ['dasbor', 'navReports', I.Chart, gates.reportsAny],
      ['laporan', 'navAllReports', I.Rows, gates.reportsAny],
      ['penjualan', 'navTakings', I.Cash, gates.reportsAny],
      ['pengeluaran', 'navSpending', I.Wallet, gates.reportsAny],
    ],
    (word) => ({ labelKey: `retail.sidebar.${word}`, a11yKey: `retail.sidebar.${word}Full` }),
  );

/** Whoever may see any of these sees the reports. */
export const REPORT_ENTRY_CAPS = [
  'report.dashboard.view',
  'report.sales.view',
  'report.xreport.view',
  'report.zreport.view',
  'report.accounting.view',
  'report.audit.view',
] as const;
