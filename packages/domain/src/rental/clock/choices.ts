import type { RentalAddedTimeHold } from '../config.ts';

/** Added time is charged while it is played, or at once. */
export const RENTAL_ADDED_TIME_CHARGES = ['played', 'upfront'] as const;

export const RENTAL_ALARM_SOUNDS = ['off', 'alarm', 'bell', 'beep'] as const;

/** A package has a price of its own, or costs what some of its minutes cost. */
export const RENTAL_PACKAGE_PRICE_MODES = ['fixed', 'paid_minutes'] as const;

/** How long a unit is cleaned after each guest where nobody has said it. */
export const USUAL_CLEANING_MIN = 10;

const NEEDS_NEW_TILLS = new Map<string, unknown[]>([
  ['added_time_charge', ['upfront']],
  ['package_extend_mode', ['choose', 'package']],
]);

/** Why a setting has no effect yet: `n` tills of the outlet are older than `version`. */
export function rentalAddedTimeHoldNote(
  hold: RentalAddedTimeHold | null | undefined,
  key: string,
  value?: unknown,
): { version: string; n: number } | null {
  const held = NEEDS_NEW_TILLS.get(key);
  if (!hold || hold.tills_behind <= 0 || !held) return null;
  return !value || held.includes(value) ? { version: hold.min_version, n: hold.tills_behind } : null;
}
