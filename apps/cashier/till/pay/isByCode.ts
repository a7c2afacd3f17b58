import type { Tender } from '@meradin/wire/bills/bills';

/** Money that has arrived, whatever becomes of this payment. */
export const isByCode = (tenders: readonly Tender[]) =>
  tenders.some(({ method }) => method === 'qris_dynamic');
