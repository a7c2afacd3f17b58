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

type Used = RentalPriceResult['kuotaUsed'];

/** What was played off here is gone, though the server may hear of it much later. */
export const spendKnownHours = (used: Used) => change(used, -1);

/** The stop that had used them was taken back before the server heard of it. */
export const returnKnownHours = (used: Used) => change(used, 1);

function change(used: Used, sign: 1 | -1): void {
  if (used.length === 0) return;
  const changed = (lot: PrepaidLot): PrepaidLot => {
    const own = used.find(({ lotId }) => lotId === lot.lot_id);
    if (!own) return lot;
    return {
      ...lot,
      minutes_left: Math.max(0, lot.minutes_left + sign * own.minutes),
      value_left: Math.max(0, lot.value_left + sign * own.value),
    };
  };
  known.set((before) => new Map([...before].map(([customerId, lots]) => [customerId, lots.map(changed)])));
}
