import type { CustomerDebts } from '@meradin/wire/customers/debts';
import { useEffect, useMemo, useState } from 'react';
import { isLocalCustomerId } from '../api/customers/customers';
import { fetchDebts, loadCachedDebts } from '../api/customers/debts';
import { queuedDebt } from './queuedDebt';

/** What a member owes already, for whoever is about to let them pay later. */
export function useOwed(customerId: string | undefined): CustomerDebts | undefined {
  const [known, setKnown] = useState<{ customerId: string; debts: CustomerDebts } | null>(null);
  useEffect(() => {
    if (!customerId || isLocalCustomerId(customerId)) return;
    let isWanted = true;
    const keep = (debts: CustomerDebts | undefined) => isWanted && debts && setKnown({ customerId, debts });
    // Without a connection, what this till saw last.
    fetchDebts(customerId).then(keep, () => loadCachedDebts(customerId).then(keep));
    return () => {
      isWanted = false;
    };
  }, [customerId]);
  return useMemo(() => {
    if (!known || known.customerId !== customerId) return undefined;
    const { debts } = known;
    const { amount, count } = queuedDebt(known.customerId);
    return {
      ...debts,
      open_total_amount_minor: debts.open_total_amount_minor + amount,
      open_count: debts.open_count + count,
    };
  }, [known, customerId]);
}
