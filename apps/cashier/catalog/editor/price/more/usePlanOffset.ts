import { outletUtcOffsetMin } from '../../../../api/outlet/outlets';
import { useOutlets, useTillPairing } from '../../../../api/outlet/useTillOutlet';

/**
 * By which clock a plan for the whole business is told: that of its westernmost outlet. What begins at midnight then
 * begins nowhere on the evening before.
 */
export function usePlanOffset(): number {
  const own = useTillPairing()?.outletId ?? '';
  const offsets = useOutlets().map(({ id }) => outletUtcOffsetMin(id));
  return offsets.length > 0 ? Math.min(...offsets) : outletUtcOffsetMin(own);
}
