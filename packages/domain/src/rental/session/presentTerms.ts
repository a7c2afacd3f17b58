import type { RentalSnapshot } from '../types.ts';
import type { RentalSessionRecord } from './sessionRecord.ts';

/** The terms of the unit where guests are now: those of their last move. The first unit's are frozen with the start. */
export const presentTerms = ({
  snapshot,
  events = [],
}: Pick<RentalSessionRecord, 'snapshot' | 'events'>): RentalSnapshot =>
  events.findLast(({ payload }) => payload?.snapshot)?.payload?.snapshot ?? snapshot;
