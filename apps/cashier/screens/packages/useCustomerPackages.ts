import type { CustomerPackages } from '@meradin/wire/packs/packages';
import { useEffect, useState } from 'react';
import { fetchCustomerPackages } from '../../api/packs/packages';

/** All that a customer has or had, and what became of it; read anew when `version` changes. */
export function useCustomerPackages(customerId: string | null, version: string | number) {
  const [known, setKnown] = useState<CustomerPackages | null>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: read anew with each change of a package
  useEffect(() => {
    if (!customerId) return;
    let isOver = false;
    fetchCustomerPackages(customerId).then(
      (found) => isOver || setKnown(found),
      () => undefined,
    );
    return () => {
      isOver = true;
    };
  }, [customerId, version]);
  return known;
}
