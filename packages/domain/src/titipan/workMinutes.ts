import type { BusinessTypeSlug } from '../outlet/businessType.ts';

const WASHES_CARS: BusinessTypeSlug = 'cuci_kendaraan';

/**
 * How long it takes until something can be fetched; null where nobody has said. A car is washed at once, so the time that
 * its wash takes says it, too. A dress isn't sewn in the half hour of its fitting.
 */
export const workMinutes = (
  item:
    | { turnaround_minutes?: number | null | undefined; duration_minutes?: number | null | undefined }
    | undefined,
  businessType: string | null | undefined,
): number | null =>
  item?.turnaround_minutes || (businessType === WASHES_CARS && item?.duration_minutes) || null;
