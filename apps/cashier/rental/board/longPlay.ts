import { peekCachedRentalConfig } from '../../api/rental/rentalConfig';

const USUAL_HOURS = 12;

/** After how many hours an outlet wants somebody to look whether guests still play. */
export function longPlayHours(settings: Readonly<Record<string, unknown>> = {}): number {
  const hours = settings['long_session_check_hours'];
  return typeof hours === 'number' && hours > 0 ? hours : USUAL_HOURS;
}

export const longPlaySeconds = (outletId: string): number =>
  longPlayHours(peekCachedRentalConfig()?.outlets.find(({ id }) => id === outletId)?.settings) * 3_600;
