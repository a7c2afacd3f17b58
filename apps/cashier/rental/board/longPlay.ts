/*
 * Passes an outlet's settings to longPlayHours, or undefined where the outlet isn't found.
 */
import { longPlayHours } from '@meradin/domain/rental/session/longPlay';
import { peekRentalOutlet } from '../../api/rental/rentalConfig';

export const longPlayHoursAt = (outletId: string): number =>
  longPlayHours(peekRentalOutlet(outletId)?.settings);
