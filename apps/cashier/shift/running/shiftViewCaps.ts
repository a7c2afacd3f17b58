import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { useRights } from '../../session/permissions/useCan';

/** Any of them opens the running shift: it tells what was sold and what the drawer holds. */
export const SHIFT_VIEW_CAPS: readonly CapabilityKey[] = ['sales.payment.take', 'report.xreport.view'];

export function useMaySeeShift(): boolean {
  return SHIFT_VIEW_CAPS.some(useRights());
}
