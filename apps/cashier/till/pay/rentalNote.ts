import { peekCachedRentalConfig } from '../../api/rental/rentalConfig';
import type { CartLine } from '../../order/cartLine';

/** What the outlet tells guests who have played by the hour, at the foot of their receipt. */
export function rentalNote(lines: readonly CartLine[], outletId: string): string | undefined {
  if (!lines.some(({ lineKind }) => lineKind === 'time')) return undefined;
  const outlet = peekCachedRentalConfig()?.outlets.find(({ id }) => id === outletId);
  const text = outlet?.settings['footer_text'];
  return typeof text === 'string' ? text.trim() || undefined : undefined;
}
