import type { ReturnedTwice } from '@meradin/wire/payment/gatewayReturns';
import { useEffect, useMemo, useState } from 'react';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { listGatewayReturns } from '../../api/transactions/gatewayReturns';
import type { Words } from '../../titipan/board/goodsWords';
import type { Need } from '../../titipan/needs/needs';
import { dayWithin } from '../board/dayText';

const NONE: readonly ReturnedTwice[] = [];

/** Deposits that customers have back twice. Without a connection, those that were known before. */
export function useReturnedTwice(outletId: string, words: Words): readonly Need[] {
  const [rows, setRows] = useState(NONE);
  const isOnline = useOnlineStatus() === 'online';
  useEffect(() => {
    if (!isOnline) return;
    let isGone = false;
    listGatewayReturns(outletId).then(
      ({ returned_twice }) => isGone || setRows(returned_twice),
      () => undefined,
    );
    return () => {
      isGone = true;
    };
  }, [outletId, isOnline]);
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
