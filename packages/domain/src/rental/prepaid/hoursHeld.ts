import { rentalDayNumber } from '../clock/rentalClock.ts';
import { rentalPrice } from '../price/rentalPrice.ts';
import { rentalAlarmState } from '../session/alarmState.ts';
import { rentalSessionInput } from '../session/sessionInput.ts';
import type { RentalSessionRecord } from '../session/sessionRecord.ts';
import { type RentalKuotaLot, RentalPriceError, type RentalPriceResult } from '../types.ts';

type Used = RentalPriceResult['kuotaUsed'];

const NIGHT_SECONDS = 6 * 3_600;

/** What guests who play now will have used of a member's hours by the end that they were told, or have by now. */
export function hoursHeld(record: RentalSessionRecord, now: number): Used {
  if (!record.kuota?.length) return [];
  const { utcOffsetMin, dayCutoffMin } = record.snapshot;
  const dayOf = (at: number) => rentalDayNumber(at, utcOffsetMin, dayCutoffMin);
  // Nobody has stopped it last night, and nobody knows yet how long they played. Others only play past midnight.
  if (dayOf(record.startedAt) < dayOf(now) && now - record.startedAt > NIGHT_SECONDS) return [];
  const isPaused =
    record.events?.findLast(({ type }) => type === 'paused' || type === 'resumed')?.type === 'paused';
  // They play on after a pause.
  const playing = isPaused
    ? { ...record, events: [...(record.events ?? []), { type: 'resumed', at: now, deviceId: null }] }
    : record;
  try {
    const { events = [], startedAt } = rentalSessionInput(playing, now, true);
    const { ringAt } = rentalAlarmState({ startedAt, now, events });
    return rentalPrice(rentalSessionInput(playing, Math.max(now, ringAt ?? now), true)).kuotaUsed;
  } catch (error) {
    if (!(error instanceof RentalPriceError)) throw error;
    return [];
  }
}

/** What is left for whoever starts later. */
export const lessHeld = (lots: readonly RentalKuotaLot[], held: Used): RentalKuotaLot[] =>
  lots.map((lot) => {
    const own = held.filter(({ lotId }) => lotId === lot.lotId);
    const sum = (field: 'minutes' | 'value') => own.reduce((all, use) => all + use[field], 0);
    return {
      ...lot,
      minutesRemaining: Math.max(0, lot.minutesRemaining - sum('minutes')),
      valueRemaining: Math.max(0, lot.valueRemaining - sum('value')),
    };
  });
