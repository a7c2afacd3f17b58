import { useEffect, useMemo, useState } from 'react';
import { isLocalCustomerId } from '../api/customers/customers';
import { getCachedCustomerById } from '../api/customers/customersCache';
import { fetchDebts, loadCachedDebts } from '../api/customers/debts';
import { getDebtCeiling } from '../api/payment/receiptConfig';
import type { DebtAccount } from '../payment/debtAccount';
import { queuedDebt } from './queuedDebt';

type Owed = NonNullable<DebtAccount['owed']>;

/** Of somebody whose debts nobody has looked at here: what the list of members says. */
const listedDebt = (customerId: string): Owed => {
  const open = getCachedCustomerById(customerId)?.open_debt_amount_minor ?? 0;
  return {
    open_total_amount_minor: open,
    open_count: open > 0 ? undefined : 0,
    ceiling_minor: getDebtCeiling(),
  };
};

/** What a member owes already, for whoever is about to let them pay later. */
export function useOwed(customerId: string | undefined): Owed | undefined {
  const [known, setKnown] = useState<{ customerId: string; debts: Owed } | null>(null);
  useEffect(() => {
    if (!customerId) return;
    let isWanted = true;
    // Without a connection, what this till saw last.
    const asked: Promise<Owed | undefined> = isLocalCustomerId(customerId)
      ? Promise.resolve(undefined)
      : fetchDebts(customerId).catch(() => loadCachedDebts(customerId));
    void asked.then((debts) => isWanted && setKnown({ customerId, debts: debts ?? listedDebt(customerId) }));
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
      open_count: debts.open_count === undefined ? undefined : debts.open_count + count,
    };
  }, [known, customerId]);
}
