/*
 * Fetches the gateway returns of an outlet while the till is online and turns each row that came
 * back twice into a need for the board. The list keeps its identity between renders as long as the
 * rows and the words do.
 */
import type { ReturnedTwice } from '@meradin/wire/payment/gatewayReturns';
import { useMemo } from 'react';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { listGatewayReturns } from '../../api/transactions/gatewayReturns';
import { useFetched } from '../../kit/load/useFetched';
import type { Words } from '../../titipan/board/goodsWords';
import type { Need } from '../../titipan/needs/needs';
import { dayWithin } from '../board/dayText';

/**
 * One shared empty list: a new [] on each render would change rows and make the memo below run
 * each time.
 */
const NONE: readonly ReturnedTwice[] = [];

/** Deposits that customers have back twice. Without a connection, those that were known before. */
export function useReturnedTwice(outletId: string, words: Words): readonly Need[] {
  const isOnline = useOnlineStatus() === 'online';
  // Offline the callback gives false instead of a request. The connection is among the
  // dependencies, next to the outlet.
  const returns = useFetched(() => isOnline && listGatewayReturns(outletId), [outletId, isOnline]);
  const rows = returns?.returned_twice ?? NONE;
  return useMemo(
    () =>
      rows.map((returned) => ({
        kind: 'returnedTwice',
        key: `returned ${returned.payment_id}`,
        nota: returned.order_number,
        returned,
        day: dayWithin(returned.returned_at, words),
      })),
    [rows, words],
  );
}
