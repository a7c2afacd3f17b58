/*
 * Prices an imagined session with the same snapshot and price functions that the domain has for
 * sessions. A made-up unit stands in for a table, so a class can be tried before it has any.
 */
import type { RentalConfig } from '../config.ts';
import { rentalPrice } from '../price/rentalPrice.ts';
import { buildRentalSnapshot } from '../session/snapshot.ts';
import { RentalConfigError, RentalPriceError, type RentalPriceResult } from '../types.ts';

export interface RentalTrial {
  outletId: string;
  kelasId: string;
  startSec: number;
  minutes: number;
  member: boolean;
}

/** What a session would cost on a configuration, saved or not; `code` says why it can't be priced. */
export function rentalTryPrice(
  config: RentalConfig,
  { outletId, kelasId, startSec, minutes, member }: RentalTrial,
): { ok: true; result: RentalPriceResult } | { ok: false; code: string } {
  // The snapshot finds the unit by this id, so it must differ from those of real tables.
  const unit = {
    table_id: '__coba_hitung__',
    outlet_id: outletId,
    kelas_id: kelasId,
    code: '',
    maintenance_at: null,
  };
  try {
    // Copied, so the caller's configuration keeps its own units.
    const trial = { ...config, units: [...config.units, unit] };
    const result = rentalPrice({
      mode: 'open',
      snapshots: [buildRentalSnapshot(trial, unit.table_id, startSec)],
      startedAt: startSec,
      until: startSec + minutes * 60,
      live: false,
      memberAtStart: member,
    });
    return { ok: true, result };
  } catch (error) {
    if (error instanceof RentalConfigError) return { ok: false, code: error.reason };
    if (error instanceof RentalPriceError) return { ok: false, code: error.code };
    // Only the two known error types become codes; anything else is a programming error and must
    // surface.
    throw error;
  }
}
