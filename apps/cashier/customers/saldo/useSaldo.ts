/*
 * Reads a member's balance from the server when the customer changes or read is called, and drops
 * answers that come too late.
 */
import type { StoredValue } from '@meradin/wire/customers/storedValue';
import { useCallback, useEffect, useRef, useState } from 'react';
import { isLocalCustomerId } from '../../api/customers/customers';
import { getSaldo } from '../../api/customers/storedValue';

/** What a member has paid ahead; undefined until the server has said it. */
export function useSaldo(customerId: string | undefined) {
  const [known, setKnown] = useState<{ customerId: string; saldo: StoredValue } | null>(null);
  const wanted = useRef<string>(undefined);
  const asked = useRef(0);
  const read = useCallback(async () => {
    if (!customerId || isLocalCustomerId(customerId)) return;
    // With two reads under way, only the answer to the later one is kept. The check on wanted also
    // drops an answer for a customer who is no longer chosen, or after unmounting. A failed read
    // leaves the last known balance.
    const number = ++asked.current;
    const saldo = await getSaldo(customerId).catch(() => null);
    if (saldo && wanted.current === customerId && number === asked.current) setKnown({ customerId, saldo });
  }, [customerId]);
  useEffect(() => {
    wanted.current = customerId;
    void read();
    return () => {
      wanted.current = undefined;
    };
  }, [customerId, read]);
  return { saldo: known?.customerId === customerId ? known?.saldo : undefined, read };
}
