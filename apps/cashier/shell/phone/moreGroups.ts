import type { Translate } from '../../i18n/translate';
import type { IconComponent } from '../../kit/icons/I';

export interface MoreItem {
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
type Row = false | [id: string, icon: string, labelKey?: string, subKey?: string];
type GroupId = 'penjualan' | 'katalog' | 'operasional' | 'pengaturan';

const groups = (t: Translate, rows: Record<GroupId, Row[]>): MoreGroup[] =>
  (Object.keys(rows) as GroupId[]).map((group) => ({
    title: t(`phone.more.group.${group}`),
    items: rows[group]
      .filter((row) => row !== false)
      .map(([id, icon, labelKey = `phone.more.${id}.label`, subKey = `phone.more.${id}.sub`]) => ({
        id,
        icon,
        label: t(labelKey),
        sub: t(subKey),
      })),
  }));

const lastRows: Row[] = [
  ['antrean', 'refresh'],
  ['pengaturan', 'settings'],
];

const soldRows: Row[] = [
  ['transaksi', 'transaksi'],
  ['penjualan', 'cash'],
  ['pengeluaran', 'wallet'],
  ['member', 'member'],
];

export const fnbGroups = (t: Translate, isHall = false): MoreGroup[] =>
  groups(t, {
    penjualan: [
      ['transaksi', 'transaksi'],
      ['penjualan', 'cash'],
      ['pengeluaran', 'wallet'],
      ['parkir', 'pause', undefined, 'phone.more.parkir.subFnb'],
      ['member', 'member'],
    ],
    katalog: [
      ['katalog', 'pencil', 'phone.more.katalog.labelFnb'],
      ['paket', 'gift'],
      ['promo', 'percent'],
    ],
    operasional: [
      isHall ? ['dasbor', 'chart', 'phone.tab.dasbor'] : ['meja', 'meja'],
      ['shift', 'clock'],
      ['riwayatShift', 'history'],
    ],
    pengaturan: [['printer', 'printer'], ...lastRows],
  });

export const retailGroups = (t: Translate, preorder = false): MoreGroup[] =>
  groups(t, {
    penjualan: [
      ['parkir', 'pause', 'phone.more.parkir.labelRetail', 'phone.more.parkir.subRetail'],
      ...soldRows,
    ],
    katalog: [
      ['katalog', 'tag', 'phone.more.katalog.labelRetail'],
      ['paket', 'gift'],
      ['promo', 'percent'],
    ],
    operasional: [
      ['shift', 'clock'],
      ['riwayatShift', 'history'],
    ],
    pengaturan: [
      preorder && ['fiturOutlet', 'layers', 'settings.cat.fitur_outlet.label', 'fitur.retail.rowSub'],
      ['printer', 'printer'],
      ...lastRows,
    ],
  });

export const serviceGroups = (
  t: Translate,
  uses: { hiburan?: boolean; paketSesi?: boolean; kelas?: boolean; tagihan?: boolean } = {},
): MoreGroup[] =>
  groups(t, {
    penjualan: [['parkir', 'pause', 'phone.more.parkir.label', 'phone.more.parkir.subService'], ...soldRows],
    katalog: [
      ['katalog', 'pencil', 'phone.more.katalog.labelService'],
      ['paket', 'gift'],
      ['promo', 'percent'],
    ],
    operasional: [
      uses.kelas === true && ['kelas', 'calendar'],
      uses.tagihan === true && ['tagihan', 'transaksi', 'tagihan.navFull'],
      ['shift', 'clock'],
      ['petugas', 'member', 'settings.cat.petugas.label', 'settings.cat.petugas.desc'],
    ],
    pengaturan: [
      ['fiturOutlet', 'layers', 'settings.cat.fitur_outlet.label', 'settings.cat.fitur_outlet.desc'],
      ['printer', 'printer'],
      uses.hiburan === true && ['hiburan', 'percent'],
      uses.paketSesi === true && ['paketSesi', 'calendar'],
      ...lastRows,
    ],
  });

/** Rows of which the tablet knows the view by another key. */
const VIEWS: Partial<Record<string, string>> = { member: 'member-bon', katalog: 'menu', antrean: 'sinkron' };

export const viewOfRow = (id: string) => VIEWS[id] ?? id;
