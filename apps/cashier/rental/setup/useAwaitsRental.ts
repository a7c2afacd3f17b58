import { isHiburanBusinessType } from '@meradin/domain/outlet/businessType';
import type { RentalConfig } from '@meradin/domain/rental/config';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useCan } from '../../session/permissions/useCan';
import { useRentalConfig } from '../useRentalConfig';

/** Whether somebody who may set it up stands in a place to play that has nothing to rent yet. */
export function useAwaitsRental(): boolean {
  const { config } = useRentalConfig();
  const mayManage = useCan('rental.config.manage');
  const outlet = useTillOutlet();
  const isHiburan = isHiburanBusinessType(outlet?.business_type);
  return mayManage && isHiburan && config !== null && hasNothingToRent(config, outlet?.id);
}

/** A later outlet begins with all prices of the first, and without a unit. */
export const hasNothingToRent = (
  { categories, feature_enabled, units }: Pick<RentalConfig, 'categories' | 'feature_enabled' | 'units'>,
  outletId: string | undefined,
): boolean =>
  categories.length === 0 || (feature_enabled && units.every(({ outlet_id }) => outlet_id !== outletId));
