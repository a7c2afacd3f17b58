import { LARGEST_AMOUNT } from '@meradin/wire/fields';
import { refuse } from './refusal.ts';

/** Of sums that a write leads to: each part may be within bounds, and no till could read the record afterwards. */
export function refuseTooLarge(...sums: readonly number[]): void {
  if (sums.some((sum) => Math.abs(sum) >= LARGEST_AMOUNT)) refuse(422, 'amount_too_large');
}

/** Of what gets a record for each unit: everybody would wait while they are written. */
export function refuseTooMany(units: number): void {
  if (units > 1_000) refuse(422, 'amount_too_large');
}
