import type { CommissionAffected } from '@meradin/wire/service/commission';
import { useCallback, useEffect, useState } from 'react';
import { apiErrorCode } from '../../api/http/errors';
import { translateApiError } from '../../api/http/translateApiError';
import {
  fetchCommission,
  fetchCommissionAffected,
  type OutletCommission,
} from '../../api/service/commission';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';

export interface Deal {
  commission: OutletCommission | null;
  reload: () => Promise<void>;
  /** Whether it was saved. */
  save: (write: () => Promise<OutletCommission>) => Promise<boolean>;
}

/** Who earns what at the outlet. Nothing for whoever may not see it. */
export function useDeal(outletId: string, maySee: boolean): Deal {
  const t = useT();
  const toast = useToast();
  const [commission, setCommission] = useState<Deal['commission']>(null);
  const reload = useCallback(
    () => fetchCommission(outletId).then(setCommission, () => undefined),
    [outletId],
  );
  useEffect(() => {
    if (maySee && outletId) void reload();
  }, [maySee, outletId, reload]);
  const save = async (write: () => Promise<OutletCommission>) => {
    try {
      setCommission(await write());
      return true;
    } catch (error) {
      // Somebody else has changed it: what they did is seen before anybody decides again.
      if (apiErrorCode(error) === 'commission_settings_changed') await reload();
      toast.show(translateApiError(error, t), { tone: 'danger', wrap: true });
      return false;
    }
  };
  return { commission, reload, save };
}

/** How many sales are counted anew by a change that doesn't begin later than today; null while it isn't known. */
export function useAffected(
  outletId: string,
  from: string,
  reachesBack: boolean,
  { to, staffId, itemId }: { to: string | null; staffId: string | null; itemId: string | null },
): number | null {
  const [affected, setAffected] = useState<CommissionAffected | null>(null);
  useEffect(() => {
    if (!reachesBack) return;
    let isGone = false;
    setAffected(null);
    fetchCommissionAffected(outletId, {
      from,
      ...(to && { to }),
      ...(staffId && { staff_id: staffId }),
      ...(itemId && { item_id: itemId }),
    }).then(
      (answer) => !isGone && setAffected(answer),
      () => undefined,
    );
    return () => {
      isGone = true;
    };
  }, [outletId, from, reachesBack, to, staffId, itemId]);
  return reachesBack && affected?.from === from ? affected.past_sales + affected.today_sales : null;
}
