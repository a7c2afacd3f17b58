import { isHiburanBusinessType } from '@meradin/domain/outlet/businessType';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useCan } from '../../session/permissions/useCan';
import { useRentalConfig } from '../useRentalConfig';

/** Whether somebody who may set it up stands in a place to play that has nothing to rent yet. */
export function useAwaitsRental(): boolean {
  const { config } = useRentalConfig();
  const mayManage = useCan('rental.config.manage');
  const isHiburan = isHiburanBusinessType(useTillOutlet()?.business_type);
  return mayManage && isHiburan && config?.categories.length === 0;
}
