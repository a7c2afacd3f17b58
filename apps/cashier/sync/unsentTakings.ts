import type { OutboxEntryKind } from '../api/outbox/queue/entry';
import { isTooLate } from '../api/outbox/queue/kinds';
import { entryAmountMinor, handsBack } from './entryTexts';
import { type BoardLane, entriesOf } from './syncBoard';

const TAKEN: ReadonlySet<OutboxEntryKind> = new Set([
  'sale',
  'closeAndPay',
  'partialPayment',
  'topUp',
  'titipanCollect',
  'serviceBookingCreate',
  'serviceBookingPay',
]);

/** What guests have paid and the reports don't show yet. What they get back never will be there. */
export const unsentTakings = (lanes: readonly BoardLane[]): number =>
  entriesOf(lanes)
    .filter((entry) => TAKEN.has(entry.kind) && !isTooLate(entry) && !handsBack(entry))
    .reduce((sum, entry) => sum + (entryAmountMinor(entry) ?? 0), 0);
