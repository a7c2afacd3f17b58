import type { OutletCommission } from '@meradin/wire/service/commission';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { fetchCommission } from '../../api/service/commission';
import { useFetched } from '../../kit/load/useFetched';
import { useCan } from '../../session/permissions/useCan';

/** The deal of a service outlet; null until it is known, and for whoever may not see it. */
export function useOutletCommission(): OutletCommission | null {
  const { id, vertical } = useTillOutlet() ?? {};
  const maySee = useCan('service.commission.view') && vertical === 'service';
  const known = useFetched(
    () => maySee && id && fetchCommission(id).then((deal) => ({ of: id, deal })),
    [id, maySee],
  );
  return maySee && known && known.of === id ? known.deal : null;
}
