import { refuse } from '../core/refusal.ts';

const FURTHEST_YEARS = 5;

/** Nobody plans that far ahead: a year was mistyped. */
export function refuseFar(at: string, now: string): void {
  const furthest = new Date(now);
  furthest.setUTCFullYear(furthest.getUTCFullYear() + FURTHEST_YEARS);
  if (Date.parse(at) > furthest.getTime()) refuse(422, 'booking_too_far');
}
