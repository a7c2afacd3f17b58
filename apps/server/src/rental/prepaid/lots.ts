import { addAmounts } from '@meradin/domain/money/amounts';
import { rentalDayClockOf } from '@meradin/domain/rental/clock/businessDay';
import { rentalISODate } from '@meradin/domain/rental/clock/rentalClock';
import type { RentalKuotaProduct } from '@meradin/domain/rental/config';
import { rentalKuotaExpiresAt, rentalKuotaLastDay } from '@meradin/domain/rental/prepaid/expiry';
import { hoursHeld, lessHeld } from '@meradin/domain/rental/prepaid/hoursHeld';
import { lotsOfStart } from '@meradin/domain/rental/prepaid/lotsOfStart';
import type { RentalKuotaLot, RentalPriceResult } from '@meradin/domain/rental/types';
import type { PrepaidLot } from '@meradin/wire/rental/prepaidTime';
import type { Db } from '../../core/store/store.ts';
import { rentalUnits } from '../configRows.ts';
import { rentalConfigOf } from '../configStore.ts';
import { playRecordOf, pricedRecord } from '../playRecord.ts';
import { LIVE, type RentalSessionRow, rentalSessions } from '../rows.ts';
import { type PrepaidLotRow, prepaidLots, prepaidUses } from './rows.ts';

type GivenHours = Pick<
  PrepaidLotRow,
  'customer_id' | 'outlet_id' | 'order_id' | 'kelas_id' | 'minutes_total' | 'value_minor' | 'created_at'
>;

/** Hours of a product for a member, by the rules that it has today. */
export function addHours(db: Db, product: RentalKuotaProduct, given: GivenHours): PrepaidLotRow {
  const { outlets } = rentalConfigOf(db);
  const clock = rentalDayClockOf(outlets.find(({ id }) => id === given.outlet_id));
  return db.insert(prepaidLots, {
    ...given,
    product_id: product.id,
    product_name: product.name,
    window_days: product.window_days,
    window_start_min: product.window_start_min ?? 0,
    window_end_min: product.window_end_min ?? 0,
    crossing: product.crossing ?? '',
    expires_at: product.expiry_days
      ? rentalKuotaExpiresAt(clock, given.created_at, product.expiry_days)
      : null,
    reversed_at: null,
  });
}

/** What is left of it, also counting what one session has taken, for pricing that session anew. */
function leftOf(db: Db, { id, minutes_total, value_minor }: PrepaidLotRow, sessionId?: string) {
  const uses = db.list(prepaidUses, { lot_id: id }).filter(({ session_id }) => session_id !== sessionId);
  return {
    minutes: Math.max(0, minutes_total - uses.reduce((sum, { minutes }) => sum + minutes, 0)),
    value: Math.max(0, value_minor - addAmounts(uses.map((use) => use.value_minor))),
  };
}

export function lotsOfMember(db: Db, customer_id: string): PrepaidLot[] {
  const rows = db.list(prepaidLots, { customer_id }, { order: 'created_at' });
  if (rows.length === 0) return [];
  const { outlets } = rentalConfigOf(db);
  return rows.map((row) => {
    const { id, customer_id: _customer, outlet_id, order_id, value_minor: _value, ...lot } = row;
    const { reversed_at, ...shown } = lot;
    const { minutes, value } = leftOf(db, row);
    const clock = rentalDayClockOf(outlets.find((outlet) => outlet.id === outlet_id));
    const last_day =
      row.expires_at === null ? null : rentalISODate(rentalKuotaLastDay(clock, row.expires_at));
    return {
      ...shown,
      lot_id: id,
      minutes_left: minutes,
      value_left: value,
      reversed: reversed_at !== null,
      taken_over: order_id === null,
      last_day,
    };
  });
}

/** Of the hours that a start names, those that can pay for it: they may have been played or taken back meanwhile. */
export function usableLots(
  db: Db,
  wanted: readonly string[] | undefined,
  start: { customerId: string | null; kelasId: string | undefined; at: number },
): string[] {
  if (!wanted?.length || !start.customerId) return [];
  return lotsOfStart(lotsOfMember(db, start.customerId), start.kelasId, start.at)
    .map(({ lot_id }) => lot_id)
    .filter((id) => wanted.includes(id));
}

/**
 * The hours that pay for a session, as its price reads them: those of whoever plays, less what others will have used who
 * play on them since before.
 */
export function lotsOfSession(db: Db, session: RentalSessionRow): RentalKuotaLot[] {
  const { id: sessionId, member_customer_id, started_at } = session;
  const own = lotsNamed(db, session);
  if (own.length === 0) return own;
  const now = Math.floor(Date.now() / 1000);
  const held: RentalPriceResult['kuotaUsed'] = [];
  const playing = db
    .list(rentalSessions, { member_customer_id, status: LIVE }, { order: 'started_at' })
    .filter(({ id, started_at: at }) => at < started_at || (at === started_at && id < sessionId));
  for (const other of playing) {
    const kuota = lessHeld(lotsNamed(db, other), held);
    if (kuota.length > 0) held.push(...hoursHeld({ ...pricedRecord(playRecordOf(db, other)), kuota }, now));
  }
  return lessHeld(own, held);
}

/** Whether whoever plays does so on hours of their own for a class, on a unit of it. Others pay, and keep what they buy. */
export const playsOnHours = (db: Db, session: RentalSessionRow, kelasId: string | undefined): boolean =>
  db.find(rentalUnits, session.table_id)?.kelas_id === kelasId &&
  lotsNamed(db, session).some((lot) => lot.kelasId === kelasId);

function lotsNamed(db: Db, session: RentalSessionRow): RentalKuotaLot[] {
  return (session.kuota_lot_ids ?? []).flatMap((id) => {
    const row = db.find(prepaidLots, id);
    // Somebody else may sit there by now.
    if (!row || row.reversed_at || row.customer_id !== session.member_customer_id) return [];
    const { minutes, value } = leftOf(db, row, session.id);
    return {
      lotId: id,
      kelasId: row.kelas_id,
      minutesRemaining: minutes,
      valueRemaining: value,
      windowDays: row.window_days,
      windowStartMin: row.window_start_min,
      windowEndMin: row.window_end_min,
      crossing: row.crossing,
    };
  });
}

/** Takes what a session was billed by off the hours that paid for it, in place of what it took before. */
export function spendLots(
  db: Db,
  { id: session_id }: RentalSessionRow,
  used: RentalPriceResult['kuotaUsed'],
  used_at: number,
): void {
  giveBackTime(db, session_id);
  for (const { lotId: lot_id, minutes, value: value_minor } of used) {
    db.insert(prepaidUses, { lot_id, session_id, minutes, value_minor, used_at });
  }
}

/** The time of a session stands on no bill any more. */
export function giveBackTime(db: Db, session_id: string): void {
  for (const { id } of db.list(prepaidUses, { session_id })) db.remove(prepaidUses, id);
}
