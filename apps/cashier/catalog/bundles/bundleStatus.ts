import { isTempOutActive } from '@meradin/domain/catalog/availability';
import type { CatalogItem } from '@meradin/wire/catalog/items';

/** The text for what is unusual about a package on sale. With hours of its own it says so while it is sold, too. */
export function statusOf(item: CatalogItem): string | null {
  if (isTempOutActive(item.temp_out_until)) return 'till.soldOut';
  const { availability_schedule, availability_windows = [], availability_periods = [] } = item;
  const hasTimes = availability_schedule || availability_windows.length + availability_periods.length > 0;
  return hasTimes ? 'menuManager.row.scheduled' : null;
}

type HalalFacts = Pick<CatalogItem, 'contains_pork' | 'contains_alcohol' | 'halal_status'>;

/** A warning comes before any promise. */
export function halalTagOf(item: HalalFacts): { labelKey: string } | null {
  if (item.contains_pork) return { labelKey: 'bundles.row.halalBabi' };
  if (item.contains_alcohol) return { labelKey: 'bundles.row.halalAlkohol' };
  if (item.halal_status === 'contains_non_halal') return { labelKey: 'bundles.row.halalNonHalal' };
  return item.halal_status === 'certified' ? { labelKey: 'bundles.row.halalMUI' } : null;
}
