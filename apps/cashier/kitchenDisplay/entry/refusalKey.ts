import type { EntryRefusal } from './enterKitchen';

const ALSO_OF_CODES: readonly EntryRefusal[] = [
  'not_found',
  'rate_limited',
  'network',
  'not_kds',
  'kds_disabled',
  'kitchen_mode_outbox_pending',
];

export const refusalKey = (refusal: EntryRefusal): string =>
  ALSO_OF_CODES.includes(refusal) ? `kitchenMode.refusal.${refusal}` : `kitchenEntry.refusal.${refusal}`;
