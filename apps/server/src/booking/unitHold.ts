import type { Tender } from '@meradin/wire/bills/bills';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { rentalOutlets, rentalPackages, rentalUnits } from '../rental/configRows.ts';
import { cleaningMinutes } from '../rental/configStore.ts';
import type { ReservationRow } from './rows.ts';

type Hold = Pick<ReservationRow, 'duration_minutes' | 'rental_package_id' | 'ends_at' | 'block_until'>;

interface Wanted {
  minutes?: number | null | undefined;
  packageId?: string | null | undefined;
  /** What they had booked before: its package stays as it was then, whatever has become of it. */
  before?: Pick<ReservationRow, 'table_id' | 'duration_minutes' | 'rental_package_id'>;
}

/** On a unit that is rented by the hour, guests say how long, or what they play. Cleaning it after them takes its time. */
export function unitHold(
  db: Db,
  { outlet_id, table_id, reserved_for }: Pick<ReservationRow, 'outlet_id' | 'table_id' | 'reserved_for'>,
  { minutes, packageId, before }: Wanted,
): Hold {
  const isBooked = before !== undefined && packageId === before.rental_package_id;
  const sold = packageId ? packageOn(db, table_id, packageId, isBooked ? before : undefined) : null;
  // Whoever moves to a unit where it isn't sold keeps the hours.
  if (packageId && !sold && !minutes) {
    refuse(422, 'rental_config_invalid', { reason: 'unknown_reference', field: 'package_id' });
  }
  const duration_minutes = sold?.duration_min ?? minutes ?? null;
  if (!duration_minutes) {
    return { duration_minutes: null, rental_package_id: null, ends_at: null, block_until: null };
  }
  const later = (than: number) =>
    new Date(Date.parse(reserved_for) + (duration_minutes + than) * 60_000).toISOString();
  const buffer = cleaningMinutes(db, outlet_id);
  return {
    duration_minutes,
    rental_package_id: sold?.id ?? null,
    ends_at: later(0),
    block_until: buffer > 0 ? later(buffer) : null,
  };
}

function packageOn(db: Db, unitId: string | null, packageId: string, booked: Wanted['before']) {
  const sold = db.find(rentalPackages, packageId);
  if (!sold) return null;
  const unit = db.find(rentalUnits, unitId);
  const isSoldThere = sold.kind === 'table' && sold.kelas_id === unit?.kelas_id;
  if (!booked) return isSoldThere && !sold.archived_at ? sold : null;
  const isThere = isSoldThere || unitId === booked.table_id;
  return isThere ? { id: sold.id, duration_min: booked.duration_minutes ?? sold.duration_min } : null;
}

/** Bookings of another platform come with money that never was in the drawer: only where the owner has allowed it. */
export function refusePlatform(
  db: Db,
  { outlet_id, booking_platform: platform }: Pick<ReservationRow, 'outlet_id' | 'booking_platform'>,
  payment: Tender | undefined,
): void {
  const isOn = db.find(rentalOutlets, outlet_id)?.settings['booking_ayo'] === true;
  if (platform && !isOn) refuse(422, 'booking_platform_off');
  // Guests who booked there have paid there.
  if (payment && (payment.method === 'ayo') !== (platform === 'ayo')) refuse(422, 'payment_method_off');
}
