import { isTempOutActive } from '@meradin/domain/catalog/availability';
import type { RentalConfig } from '@meradin/domain/rental/config';
import type { RentalMode } from '@meradin/domain/rental/types';
import { dateNow } from '../../api/http/serverClock';
import { getCatalog } from '../../catalog/useCatalog';
import { hasAllDishes, isOnSale } from './PackageRows';
import type { StartDraft } from './startDraft';
import { startEstimate, ticketEstimate } from './startEstimate';

type AboutStart = Omit<Parameters<typeof startEstimate>[0], 'packageId' | 'minutes'>;

/** What of a package the kitchen can't make for now: guests who hear of it may take something else. */
const ranOutOf = ({ items }: RentalConfig['packages'][number], prices: AboutStart['prices']) => {
  const { knownItemsById } = getCatalog();
  return items
    .flatMap(({ item_variant_id }) => knownItemsById.get(prices[item_variant_id]?.itemId ?? '') ?? [])
    .filter(({ temp_out_until }) => isTempOutActive(temp_out_until, dateNow()));
};

/** In which ways guests may play at a unit of this class. */
export function waysToPlay({ packages }: RentalConfig, kelasId: string): RentalMode[] {
  const kinds = new Set(packages.flatMap(({ kind, kelas_id }) => (kelas_id === kelasId ? kind : [])));
  return [
    'open',
    ...(kinds.has('table') ? ['package' as const] : []),
    ...(kinds.has('ticket') ? ['open_table' as const] : []),
  ];
}

/** What is sold there for the chosen way, and which of it they take. What they have booked they may have at any hour. */
export function startOffers(
  about: AboutStart,
  kelasId: string,
  draft: Pick<StartDraft, 'mode' | 'packageId'>,
  bookedId?: string | null,
) {
  const { config, tableId, nowSec, prices } = about;
  const estimate = (packageId: string | null, minutes: number) =>
    startEstimate({ ...about, packageId, minutes })?.total;
  const ofKind = (kind: string) =>
    config.packages
      .filter((sold) => sold.kind === kind && sold.kelas_id === kelasId)
      .map((sold) => ({
        ...sold,
        // What comes with the time can't be had by the hour.
        byTheHour:
          kind === 'table' && sold.items.length === 0 ? estimate(null, sold.duration_min) : undefined,
        onSale:
          hasAllDishes(sold, prices) && (sold.id === bookedId || isOnSale(config, tableId, sold, nowSec)),
        isIncomplete: !hasAllDishes(sold, prices),
        ranOut: ranOutOf(sold, prices),
        total:
          kind === 'ticket'
            ? ticketEstimate(config, tableId, sold, nowSec, 1).total
            : (estimate(sold.id, sold.duration_min) ?? sold.price),
      }));
  const [packages, tickets] = [ofKind('table'), ofKind('ticket')];
  const offered = draft.mode === 'package' ? packages : draft.mode === 'open_table' ? tickets : [];
  const { packageId } = draft;
  // Nothing takes the place of what somebody has chosen.
  const sold = offered.find(({ id, onSale }) => (packageId ? id === packageId : onSale));
  return { offered, sold };
}
