import type { TableStatus } from '../states/tableStatus';

/** "all" shows every table. */
export type BoardStatusFilter = 'all' | 'available' | 'occupied' | 'bon' | 'reserved' | 'dirty';

export interface CountedTable {
  status: TableStatus;
  seats?: number;
  needsCleaning: boolean;
}

export interface BoardTally {
  kosong: number;
  dipakai: number;
  tunggu: number;
  bon: number;
  booking: number;
  /** Also tables where guests sit. */
  dirty: number;
  seatsTotal: number;
  seatsUsed: number;
  /** Of the seats, in percent. */
  occPct: number;
}

const COUNTED_AS: Record<Exclude<TableStatus, 'lama'>, keyof BoardTally> = {
  kosong: 'kosong',
  terisi: 'dipakai',
  tunggu_bayar: 'tunggu',
  bon: 'bon',
  booking: 'booking',
  dirty: 'dirty',
};

const SITTING: readonly TableStatus[] = ['terisi', 'tunggu_bayar', 'bon'];

export function tallyBoardTables(tables: readonly CountedTable[]): BoardTally {
  const tally: BoardTally = {
    kosong: 0,
    dipakai: 0,
    tunggu: 0,
    bon: 0,
    booking: 0,
    dirty: 0,
    seatsTotal: 0,
    seatsUsed: 0,
    occPct: 0,
  };
  for (const { status, seats = 0, needsCleaning } of tables) {
    if (status !== 'lama') tally[COUNTED_AS[status]] += 1;
    if (needsCleaning && status !== 'dirty') tally.dirty += 1;
    tally.seatsTotal += seats;
    if (SITTING.includes(status)) tally.seatsUsed += seats;
  }
  if (tally.seatsTotal > 0) tally.occPct = Math.round((tally.seatsUsed * 100) / tally.seatsTotal);
  return tally;
}

export interface BoardStatusChip {
  key: Exclude<BoardStatusFilter, 'all'>;
  /** Gives the chip its word and colour. */
  status: TableStatus;
  value: number;
}

/** What is rare has a chip only while there is any, or while its tables are shown. */
export function boardStatusChips(tally: BoardTally, active: BoardStatusFilter): BoardStatusChip[] {
  const chips: BoardStatusChip[] = [
    { key: 'available', status: 'kosong', value: tally.kosong },
    { key: 'occupied', status: 'terisi', value: tally.dipakai + tally.tunggu },
    { key: 'bon', status: 'bon', value: tally.bon },
    { key: 'reserved', status: 'booking', value: tally.booking },
    { key: 'dirty', status: 'dirty', value: tally.dirty },
  ];
  const isRare = (key: BoardStatusFilter) => key === 'reserved' || key === 'dirty';
  return chips.filter(({ key, value }) => !isRare(key) || value > 0 || key === active);
}

const SHOWN_BY: Record<BoardStatusFilter, readonly TableStatus[] | null> = {
  all: null,
  available: ['kosong'],
  occupied: ['terisi', 'tunggu_bayar'],
  bon: ['bon'],
  reserved: ['booking'],
  dirty: ['dirty'],
};

export const matchesBoardStatusFilter = (
  status: TableStatus,
  filter: BoardStatusFilter,
  needsCleaning = false,
): boolean => (SHOWN_BY[filter]?.includes(status) ?? true) || (filter === 'dirty' && needsCleaning);
