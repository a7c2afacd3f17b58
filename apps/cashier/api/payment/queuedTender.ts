import type { Tender } from '@meradin/wire/bills/bills';

/** A tender under the names by which the queues of all tills keep it. */
export interface QueuedTender {
  paymentMethod: string;
  customMethodId?: string;
  customMethodName?: string;
  amountMinor: number;
  tenderedAmountMinor?: number;
  codeId?: string;
}

type AllOf<Fields> = { [Field in keyof Required<Fields>]: Fields[Field] };

/** What goes back to the guest follows from the sums. */
export const queuedTender = (tender: Omit<Tender, 'change_amount'>): AllOf<QueuedTender> => ({
  paymentMethod: tender.method,
  customMethodId: tender.custom_method_id,
  customMethodName: tender.custom_method_name,
  amountMinor: tender.amount,
  tenderedAmountMinor: tender.tendered_amount,
  codeId: tender.code_id,
});

export function tenderOfQueued(entry: QueuedTender): AllOf<Tender> {
  const { amountMinor: amount, tenderedAmountMinor: tendered = 0 } = entry;
  return {
    method: entry.paymentMethod,
    custom_method_id: entry.customMethodId,
    custom_method_name: entry.customMethodName,
    amount,
    tendered_amount: tendered > 0 ? tendered : undefined,
    change_amount: tendered > amount ? tendered - amount : undefined,
    code_id: entry.codeId,
  };
}
