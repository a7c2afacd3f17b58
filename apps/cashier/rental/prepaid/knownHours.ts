import { addAmounts } from '@meradin/domain/money/amounts';
import type { RentalPriceResult } from '@meradin/domain/rental/types';
import type { PrepaidLot } from '@meradin/wire/rental/prepaidTime';
import { isLocalCustomerId } from '../../api/customers/customers';
import { getLists } from '../../api/outbox/queue/lists';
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
  if (found) known.set((before) => new Map(before).set(customerId, changed(found, usedUnsent(), -1)));
}

type Used = RentalPriceResult['kuotaUsed'];

/** By stops that the server hasn't heard of: its answer still has these hours. */
const usedUnsent = (): Used =>
  getLists().queue.flatMap((entry) =>
    entry.kind === 'rentalStop'
      ? ((entry.body.device_result as RentalPriceResult | null)?.kuotaUsed ?? [])
      : [],
  );

/** How many hours wait to be told: once they have arrived, the server knows better. */
export const countUnsent = async (): Promise<number> => usedUnsent().length;

/** What was played off here is gone, though the server may hear of it much later. */
export const spendKnownHours = (used: Used) => change(used, -1);

/** The stop that had used them was taken back before the server heard of it. */
export const returnKnownHours = (used: Used) => change(used, 1);

function change(used: Used, sign: 1 | -1): void {
  if (used.length === 0) return;
  known.set((before) => new Map([...before].map(([id, lots]) => [id, changed(lots, used, sign)])));
}

const changed = (lots: readonly PrepaidLot[], used: Used, sign: 1 | -1): PrepaidLot[] =>
  lots.map((lot) => {
    const own = used.filter(({ lotId }) => lotId === lot.lot_id);
    const by = (field: 'minutes' | 'value') => sign * addAmounts(own.map((use) => use[field]));
    return {
      ...lot,
      minutes_left: Math.max(0, lot.minutes_left + by('minutes')),
      value_left: Math.max(0, lot.value_left + by('value')),
    };
  });
