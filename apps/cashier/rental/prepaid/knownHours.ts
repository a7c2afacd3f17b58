import type { RentalPriceResult } from '@meradin/domain/rental/types';
import type { PrepaidLot } from '@meradin/wire/rental/prepaidTime';
import { isLocalCustomerId } from '../../api/customers/customers';
import { fetchCustomerKuota } from '../../api/rental/prepaidTime';
import { createStore, useStore } from '../../platform/createStore';

/** By member: a screen that is drawn anew goes on with what it knew. */
const known = createStore<ReadonlyMap<string, PrepaidLot[]>>(new Map());

/** Undefined until the server has said it. */
export const useKnownHours = (customerId: string | undefined): PrepaidLot[] | undefined =>
  useStore(known).get(customerId ?? '');

export const peekKnownHours = (customerId: string): PrepaidLot[] | undefined => known.get().get(customerId);

export async function readHours(customerId: string): Promise<void> {
  if (isLocalCustomerId(customerId)) return;
  const found = await fetchCustomerKuota(customerId).catch(() => null);
  if (found) known.set((before) => new Map(before).set(customerId, found));
}

/** What was played off here is gone, though the server may hear of it much later. */
export function spendKnownHours(used: RentalPriceResult['kuotaUsed']): void {
  if (used.length === 0) return;
  const less = (lot: PrepaidLot): PrepaidLot => {
    const own = used.find(({ lotId }) => lotId === lot.lot_id);
    if (!own) return lot;
    return {
      ...lot,
      minutes_left: Math.max(0, lot.minutes_left - own.minutes),
      value_left: Math.max(0, lot.value_left - own.value),
    };
  };
  known.set((before) => new Map([...before].map(([customerId, lots]) => [customerId, lots.map(less)])));
}
