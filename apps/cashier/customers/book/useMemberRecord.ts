import type { CustomerRecord } from '@meradin/wire/customers/customers';
import type { CustomerDebts } from '@meradin/wire/customers/debts';
import { useCallback, useEffect, useRef, useState } from 'react';
import { createCoalescer } from '../../api/async';
import { fetchCustomerById, isLocalCustomerId } from '../../api/customers/customers';
import { fetchDebts, loadCachedDebts } from '../../api/customers/debts';
import { subscribeAcked } from '../../api/outbox/ids/memos';
import { onCatalogStreamSignal } from '../../api/stream/streamSignals';
import { listRecentOrders, type RecentOrder } from '../../api/transactions/recentOrders';
import { allOf } from '../../platform/allOf';
import { useSaldo } from '../saldo/useSaldo';

const SHOWN = 50;
/** A queue that is sent may bring hundreds of sales at once. */
const NEWS_MS = 1_000;

/** What isn't there is what nobody could say yet. */
export interface MemberRecord {
  customer?: CustomerRecord;
  debts?: CustomerDebts;
  bought?: readonly RecentOrder[];
  /** The server couldn't be asked: what is shown may have been paid meanwhile. */
  isOld?: boolean;
}

/** What a member owes, has paid ahead and has bought here, read anew after each payment. */
export function useMemberRecord(customerId: string, outletId: string) {
  const [record, setRecord] = useState<MemberRecord>({});
  /** Of several answers, the one to the last question counts: an earlier one may not know of a payment yet. */
  const asked = useRef(0);
  const readBills = useCallback(async () => {
    const number = ++asked.current;
    if (isLocalCustomerId(customerId)) return;
    const known = await loadCachedDebts(customerId);
    if (known) setRecord((before) => ({ ...before, debts: before.debts ?? known }));
    const [customer, debts, bought] = await Promise.allSettled([
      fetchCustomerById(customerId),
      fetchDebts(customerId),
      listRecentOrders({ outletId, customerId, limit: SHOWN }),
    ]);
    if (number !== asked.current) return;
    setRecord((before) => ({
      ...before,
      ...(customer.status === 'fulfilled' && { customer: customer.value }),
      ...(debts.status === 'fulfilled' && { debts: debts.value }),
      ...(bought.status === 'fulfilled' && { bought: bought.value }),
      isOld: debts.status === 'rejected',
    }));
  }, [customerId, outletId]);
  useEffect(() => void readBills(), [readBills]);
  const { saldo, read: readSaldo } = useSaldo(record.customer?.id ?? customerId);
  const read = useCallback(() => {
    void readBills();
    void readSaldo();
  }, [readBills, readSaldo]);
  // Money may come while nobody waits for it, such as by a code that was paid later, and so may what waited here.
  useEffect(() => {
    const news = createCoalescer(read, NEWS_MS);
    const ends = [
      onCatalogStreamSignal('customers_changed', () => news.trigger()),
      subscribeAcked(() => news.trigger()),
      news.cancel,
    ];
    return allOf(ends);
  }, [read]);
  return { ...record, saldo, read };
}
