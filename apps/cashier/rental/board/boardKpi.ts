/*
 * Reduces the many states of rental units and dining tables to one short list of kinds, so both
 * can be counted together. Two lookup tables do most of it, and the two functions around them
 * handle what a status alone can't tell.
 */
import type { RentalUnitStatus } from '@meradin/domain/rental/session/unitState';
import type { BoardTable } from '../../tables/board/useTablesBoard';
import type { PickerStatus } from '../../tables/states/pickerStatus';
import type { RentalTileModel } from './tileModel';

/** By what the board counts and filters its places, whether guests eat or play there. */
export const KPIS = [
  'tersedia',
  'terisi',
  'bon',
  'booking',
  'belumBayar',
  'lebihBayar',
  'dirty',
  'rusak',
] as const;
export type Kpi = (typeof KPIS)[number];

/**
 * A Record over the whole union: a new unit status won't compile until it is given a kind here.
 */
const OF_UNIT: Record<RentalUnitStatus, Kpi> = {
  tersedia: 'tersedia',
  main: 'terisi',
  hampir_habis: 'terisi',
  waktu_habis: 'terisi',
  ditanyakan: 'terisi',
  dijeda: 'terisi',
  dobel_mulai: 'terisi',
  kuota_habis: 'terisi',
  perlu_dicek: 'terisi',
  menunggu: 'terisi',
  booking: 'booking',
  terlambat: 'booking',
  belum_bayar: 'belumBayar',
  belum_ditagih: 'belumBayar',
  rusak: 'rusak',
};

const OF_TABLE: Record<PickerStatus, Kpi> = {
  kosong: 'tersedia',
  terisi: 'terisi',
  lama: 'terisi',
  tunggu_bayar: 'terisi',
  bon: 'bon',
  booking: 'booking',
  dirty: 'dirty',
  rusak: 'rusak',
};

export function kpiOfUnit({
  state,
  uncleaned,
  right,
}: Pick<RentalTileModel, 'state' | 'uncleaned' | 'right'>): Kpi {
  // Only a free unit counts as dirty; an uncleaned one in any other state keeps the kind of that
  // state.
  if (state === 'tersedia' && uncleaned) return 'dirty';
  const kpi = OF_UNIT[state];
  return kpi === 'belumBayar' && right.kind === 'back' ? 'lebihBayar' : kpi;
}

/**
 * Once the guests of a booking are seated, their table counts as taken, although its status still
 * says booking.
 */
export const kpiOfTable = ({ status, booking }: Pick<BoardTable, 'status' | 'booking'>): Kpi =>
  status === 'booking' && booking?.seated ? 'terisi' : OF_TABLE[status];

export function countKpis(all: readonly Kpi[]): Record<Kpi, number> {
  // Starts each kind at 0, so those that don't occur read 0 and not undefined.
  const counts = Object.fromEntries(KPIS.map((kpi) => [kpi, 0])) as Record<Kpi, number>;
  for (const kpi of all) counts[kpi] += 1;
  return counts;
}
