import { longPlayHours } from '@meradin/domain/rental/session/longPlay';
import { peekCachedRentalConfig } from '../../api/rental/rentalConfig';

export const longPlayHoursAt = (outletId: string): number =>
  longPlayHours(peekCachedRentalConfig()?.outlets.find(({ id }) => id === outletId)?.settings);
