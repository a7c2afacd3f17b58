import { peekRentalOutlet } from '../../api/rental/rentalConfig';
import type { CartLine } from '../../order/cartLine';

/** What the outlet has set for those who play by the hour. */
export const rentalSettings = (outletId: string) => peekRentalOutlet(outletId)?.settings;

/** What the outlet tells guests who have played by the hour, at the foot of their receipt. */
export function rentalNote(lines: readonly CartLine[], outletId: string): string | undefined {
  if (!lines.some(({ lineKind }) => lineKind === 'time')) return undefined;
  const text = rentalSettings(outletId)?.['footer_text'];
  return typeof text === 'string' ? text.trim() || undefined : undefined;
}
