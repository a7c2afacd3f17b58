import type { ShellViews } from './currentView';

/** Once there is a list of all reports, it leads to these. */
const REPORTS = ['penjualan', 'pengeluaran'];

/** Whether the rail or a phone's lists lead to a view. */
export const hasEntry = (views: ShellViews, key: string): boolean =>
  views[key] !== undefined && !(views['laporan'] && REPORTS.includes(key));

/** Which entry is lit while a view is open: reports have none of their own. */
export const entryOf = (views: ShellViews, key: string): string =>
  views['laporan'] && ([...REPORTS, 'riwayatShift'].includes(key) || key.startsWith('laporan-'))
    ? 'laporan'
    : key;
