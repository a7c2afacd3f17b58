import type { OutletCommission } from '@meradin/wire/service/commission';
import { useEffect, useState } from 'react';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { fetchCommission } from '../../api/service/commission';
import { useCan } from '../../session/permissions/useCan';

/** The deal of a service outlet; null until it is known, and for whoever may not see it. */
export function useOutletCommission(): OutletCommission | null {
  const { id, vertical } = useTillOutlet() ?? {};
  const maySee = useCan('service.commission.view') && vertical === 'service';
  const [known, setKnown] = useState<{ of: string; deal: OutletCommission } | null>(null);
  useEffect(() => {
    if (!maySee || !id) return;
    let isGone = false;
    fetchCommission(id).then(
      (deal) => !isGone && setKnown({ of: id, deal }),
      () => undefined,
    );
    return () => {
      isGone = true;
    };
  }, [id, maySee]);
  return maySee && known && known.of === id ? known.deal : null;
}
