import { fetchCustomerPackages } from '../../api/packs/packages';
import { useFetched } from '../../kit/load/useFetched';

/** All that a customer has or had, and what became of it; read anew when `version` changes. */
export function useCustomerPackages(customerId: string | null, version: string | number) {
  return useFetched(() => customerId && fetchCustomerPackages(customerId), [customerId, version]) ?? null;
}
