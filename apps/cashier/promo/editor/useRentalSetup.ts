import type { RentalConfig } from '@meradin/domain/rental/config';
import { useSyncExternalStore } from 'react';
import { peekCachedRentalConfig, subscribeRentalConfigCache } from '../../api/rental/rentalConfig';

/** What the business rents out by the hour; null where that is nothing. */
export function useRentalSetup(): RentalConfig | null {
  const config = useSyncExternalStore(subscribeRentalConfigCache, peekCachedRentalConfig);
  return config?.feature_enabled && config.units.length > 0 ? config : null;
}
