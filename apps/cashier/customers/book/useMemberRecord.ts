import type { CustomerRecord } from '@meradin/wire/customers/customers';
import type { CustomerDebts } from '@meradin/wire/customers/debts';
import { useCallback, useEffect, useRef, useState } from 'react';
import { fetchCustomerById, isLocalCustomerId } from '../../api/customers/customers';
import { fetchDebts, loadCachedDebts } from '../../api/customers/debts';
import { listRecentOrders, type RecentOrder } from '../../api/transactions/recentOrders';

const SHOWN = 50;

export interface MemberRecord {
  customer?: CustomerRecord;
  debts?: CustomerDebts;
  bought: readonly RecentOrder[];
  /** False as long as nobody could say what they bought. */
  isBoughtKnown: boolean;
  /** The server couldn't be asked: what is shown may have been paid meanwhile. */
  isOld: boolean;
}

/** What a member owes and has bought here, read anew after each payment. */
export function useMemberRecord(customerId: string, outletId: string | undefined) {
  const [record, setRecord] = useState<MemberRecord>({
    bought: [],
    isBoughtKnown: false,
    isOld: false,
  });
  /** Of several answers, the one to the last question counts: an earlier one may not know of a payment yet. */
  const asked = useRef(0);
  const read = useCallback(async () => {
    const number = ++asked.current;
    if (isLocalCustomerId(customerId)) return;
    const known = await loadCachedDebts(customerId);
    if (known) setRecord((before) => ({ ...before, debts: before.debts ?? known }));
    const [customer, debts, bought] = await Promise.allSettled([
      fetchCustomerById(customerId),
      fetchDebts(customerId),
      outletId ? listRecentOrders({ outletId, customerId, limit: SHOWN }) : Promise.resolve([]),
    ]);
    if (number !== asked.current) return;
    setRecord((before) => ({
      customer: customer.status === 'fulfilled' ? customer.value : before.customer,
      debts: debts.status === 'fulfilled' ? debts.value : before.debts,
      bought: bought.status === 'fulfilled' ? bought.value : before.bought,
      isBoughtKnown: bought.status === 'fulfilled' || before.isBoughtKnown,
      isOld: debts.status === 'rejected',
    }));
  }, [customerId, outletId]);
  useEffect(() => void read(), [read]);
  return { ...record, read };
}
