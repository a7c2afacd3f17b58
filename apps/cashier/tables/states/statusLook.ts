import type { RentalUnitStatus } from '@meradin/domain/rental/session/unitState';
import type { TableStatus } from './tableStatus';

export interface StatusTone {
  word: string;
  dot: string;
}

/** What a tile shows of a status: the key of its word, and its colours. */
export interface StatusLook {
  key: string;
  tone: StatusTone;
}

const tone = (word: string, dot: string): StatusTone => ({ word, dot });
const AT_THE_END = { light: tone('#9F1239', '#E11D48'), dark: tone('#FECDD3', '#F43F5E') };

const TONES: Record<TableStatus, Record<'light' | 'dark', StatusTone>> = {
  kosong: { light: tone('#065F46', '#065F46'), dark: tone('#A7F3D0', '#34D399') },
  terisi: { light: tone('#92400E', '#F59E0B'), dark: tone('#FDE68A', '#F59E0B') },
  lama: AT_THE_END,
  tunggu_bayar: AT_THE_END,
  bon: AT_THE_END,
  booking: { light: tone('#4F46E5', '#6366F1'), dark: tone('#C7D2FE', '#818CF8') },
  dirty: {
    light: tone('rgba(15,23,42,0.62)', '#94A3B8'),
    dark: tone('rgba(255,255,255,0.62)', 'rgba(255,255,255,0.4)'),
  },
};

/** The word for guests who booked and have arrived. */
export const SEATED_WORD_KEY = 'reservasi.statusSeated';

export const tableStatusKey = (status: TableStatus): string => `tables.status.${status}`;
export const tableStatusTone = (status: TableStatus, isDark: boolean): StatusTone =>
  TONES[status][isDark ? 'dark' : 'light'];

export const tileStatusLook = (status: TableStatus, isSeated: boolean, isDark: boolean): StatusLook =>
  status === 'booking' && isSeated
    ? { key: SEATED_WORD_KEY, tone: tableStatusTone('terisi', isDark) }
    : { key: tableStatusKey(status), tone: tableStatusTone(status, isDark) };

/** On a board, whoever has ordered and whoever still orders both just sit there. */
export const boardStatusLook = (status: TableStatus, isSeated: boolean, isDark: boolean): StatusLook =>
  tileStatusLook(status === 'tunggu_bayar' ? 'terisi' : status, isSeated, isDark);

/** Behind the tile of a table that is kept for someone. */
export const bookingTint = (isDark: boolean): string => (isDark ? 'rgba(99,102,241,0.16)' : '#EEF2FF');

const SHARED_WITH_UNITS: Partial<Record<RentalUnitStatus, TableStatus>> = {
  tersedia: 'kosong',
  main: 'terisi',
  belum_bayar: 'tunggu_bayar',
  booking: 'booking',
};

/** What tables and rented units have in common looks the same; undefined for what only units can be. */
export function rentalSharedTone(status: RentalUnitStatus, isDark: boolean): StatusTone | undefined {
  const shared = SHARED_WITH_UNITS[status];
  return shared && tableStatusTone(shared, isDark);
}
