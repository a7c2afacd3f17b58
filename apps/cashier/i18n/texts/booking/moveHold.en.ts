/*
 * English texts for moving a reservation to another place and choosing how long that place is
 * kept.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './moveHold.id';

/**
 * {code} is the new place throughout, title to button.
 */
export const texts: SameKeys<typeof indonesian> = {
  'reservasi.moveHoldTitle': 'Move to {code}',
  'reservasi.moveHoldBody': '{name} comes at {time} and plays at {code}.',
  'reservasi.holdLabel': 'Keep it for how long?',
  'reservasi.holdHours': '{n} h',
  'reservasi.moveHoldConfirm': 'Keep {code}',
};
