/*
 * Builds the rows through which a phone leads to its pages, one list for cafés and restaurants and
 * one for shops and services. Short tuples name a row, its icon and, where they differ from the
 * rule, the keys of its texts; `groups` turns them into translated rows in the order in which they
 * are written. Both lists share the rows for sales, stock, shifts and settings. `viewOfRow` then
 * leads from a row's id to the key of its view.
 */
import type { Translate } from '../../i18n/translate';
import type { IconComponent } from '../../kit/icons/I';
import type { FeatureWords } from '../tablet/navEntries';

export interface MoreItem {
  /**
   * The texts' keys are built from it unless the row names others: `laporan` reads
   * `phone.more.laporan.label` and `phone.more.laporan.sub`.
   */
  id: string;
  /** Or a name of `Icon`. */
  icon: IconComponent | string;
  label: string;
  sub: string;
}

export interface MoreGroup {
  title: string;
  items: MoreItem[];
}

/** The texts' keys stand only where they aren't named after the row. */
type Row = [id: string, icon: string, labelKey?: string, subKey?: string];
/**
 * Each also ends the key of its group's title, as in `phone.more.group.katalog`. The order on the
 * screen is that of the keys in the object passed to `groups`.
 */
type GroupId = 'penjualan' | 'katalog' | 'operasional' | 'pengaturan';

/** Rows whose view has a tab, or isn't there for whoever works the till, are left out by the frame. */
const groups = (t: Translate, rows: Record<GroupId, Row[]>): MoreGroup[] =>
  (Object.keys(rows) as GroupId[]).map((group) => ({
    title: t(`phone.more.group.${group}`),
    items: rows[group].map(
      ([id, icon, labelKey = `phone.more.${id}.label`, subKey = `phone.more.${id}.sub`]) => ({
        id,
        icon,
        label: t(labelKey),
        sub: t(subKey),
      }),
    ),
  }));

/**
 * A third entry replaces the key of the label alone: `dasbor` is called what its tab is called,
 * and still takes its second line from `phone.more.dasbor.sub`.
 */
const soldRows: Row[] = [
  ['transaksi', 'transaksi'],
  ['dasbor', 'chart', 'phone.tab.dasbor'],
  ['laporan', 'list'],
  ['penjualan', 'cash'],
  ['pengeluaran', 'wallet'],
];
/**
 * Named as the stock tab is, since `fittingTabs` drops that tab when there are more than four.
 */
const stockRow: Row = ['stok', 'stok', 'phone.tab.stok'];
const shiftRows: Row[] = [
  ['shift', 'clock'],
  ['riwayatShift', 'history'],
  ['absen', 'petugas'],
];
const lastRows: Row[] = [
  ['printer', 'printer'],
  ['antrean', 'refresh'],
  ['pengaturan', 'settings'],
];

/**
 * `undefined` in the place of a label's key lets the default of the destructuring apply, so
 * `parkir` keeps its usual label and changes only its second line.
 */
export const fnbGroups = (t: Translate): MoreGroup[] =>
  groups(t, {
    penjualan: [
      ...soldRows,
      ['parkir', 'pause', undefined, 'phone.more.parkir.subFnb'],
      ['member', 'member'],
    ],
    katalog: [
      ['katalog', 'pencil', 'phone.more.katalog.labelFnb'],
      ['paket', 'gift'],
      ['promo', 'percent'],
      stockRow,
    ],
    operasional: [['meja', 'meja'], ...shiftRows],
    pengaturan: lastRows,
  });

/** Of shops and services. */
export const shopGroups = (t: Translate, words: FeatureWords, services = false): MoreGroup[] =>
  groups(t, {
    penjualan: [
      services
        ? ['parkir', 'pause', undefined, 'phone.more.parkir.subService']
        : ['parkir', 'pause', 'phone.more.parkir.labelRetail', 'phone.more.parkir.subRetail'],
      ...soldRows,
      ['member', 'member'],
    ],
    katalog: [
      services
        ? ['katalog', 'pencil', 'phone.more.katalog.labelService']
        : ['katalog', 'tag', 'phone.more.katalog.labelRetail'],
      ['paket', 'gift'],
      ['promo', 'percent'],
      stockRow,
    ],
    operasional: [
      ['checkin', 'scan'],
      ['jadwal', 'calendar', `retail.sidebar.jadwal.${words.jadwal}`],
      ['titipan', 'bag', `retail.sidebar.titipan.${words.titipan}`],
      ['preorder', 'calendar', 'retail.sidebar.navPreorder'],
      ['tagihan', 'transaksi'],
      ['petugas', 'member'],
      ['komisi', 'wallet'],
      ...shiftRows,
    ],
    pengaturan: lastRows,
  });

/** Rows of which the tablet knows the view by another key. */
const VIEWS: Partial<Record<string, string>> = { member: 'member-bon', katalog: 'menu', antrean: 'sinkron' };

/**
 * An id that isn't listed is itself the key: `member` gives `member-bon`, `printer` stays
 * `printer`. A row whose view has another key needs an entry above.
 */
export const viewOfRow = (id: string) => VIEWS[id] ?? id;
