import type { TxRange } from './txPeriod';

/** What is read by one key is found by it again: every list of a period's sales asks in this way. */
export const salesQuery = (outletId: string, { from, to, window }: TxRange) => ({
  outletId,
  limit: 200,
  from,
  to,
  window,
});
