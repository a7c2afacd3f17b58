import type { RentalMode } from '@meradin/domain/rental/types';
import { hasAllDishes, isOnSale } from './PackageRows';
import type { StartDraft } from './startDraft';
import { startEstimate, ticketTotal } from './startEstimate';

type AboutStart = Omit<Parameters<typeof startEstimate>[0], 'packageId' | 'minutes'>;

/** In which ways guests may play at a unit of this class, what is sold for the chosen one, and which of it they take. */
export function startOffers(
  about: AboutStart,
  kelasId: string,
  draft: Pick<StartDraft, 'mode' | 'packageId'>,
) {
  const { config, tableId, nowSec, prices } = about;
  const ofKind = (kind: string) =>
    config.packages
      .filter((sold) => sold.kind === kind && sold.kelas_id === kelasId)
      .map((sold) => ({
        ...sold,
        onSale: hasAllDishes(sold, prices) && isOnSale(config, tableId, sold, nowSec),
        isIncomplete: !hasAllDishes(sold, prices),
        total:
          kind === 'ticket'
            ? ticketTotal(config, tableId, sold, nowSec)
            : (startEstimate({ ...about, packageId: sold.id, minutes: sold.duration_min })?.total ??
              sold.price),
      }));
  const [packages, tickets] = [ofKind('table'), ofKind('ticket')];
  const modes: RentalMode[] = [
    'open',
    ...(packages.length > 0 ? ['package' as const] : []),
    ...(tickets.length > 0 ? ['open_table' as const] : []),
  ];
  const offered = draft.mode === 'package' ? packages : draft.mode === 'open_table' ? tickets : [];
  const sold = offered.find(({ id }) => id === draft.packageId) ?? offered.find(({ onSale }) => onSale);
  return { modes, offered, sold };
}
