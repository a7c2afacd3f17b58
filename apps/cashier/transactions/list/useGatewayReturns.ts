import type { GatewayReturns } from '@meradin/wire/payment/gatewayReturns';
import { useCallback, useEffect, useRef, useState } from 'react';
import { type GatewayReturn, listGatewayReturns } from '../../api/transactions/gatewayReturns';
import type { TxRange } from '../api/txPeriod';

const NOTHING: GatewayReturns = { rows: [], returned_twice: [] };

/** Payments that guests have back already, and that somebody still has to record as refunds. */
export function useGatewayReturns(outletId: string) {
  const [{ rows, returned_twice: twice }, set] = useState(NOTHING);
  const latest = useRef(0);
  const read = useCallback(() => {
    latest.current += 1;
    const own = latest.current;
    // Without an answer the list says what it knew; nothing is lost by asking later.
    listGatewayReturns(outletId).then(
      (answer) => own === latest.current && set(answer),
      () => {},
    );
  }, [outletId]);
  useEffect(() => {
    read();
    return () => {
      latest.current += 1;
    };
  }, [read]);
  return { rows, twice, read };
}

/** From the first to the last of the sales, however long ago they were. */
export function rangeOfReturns(rows: readonly GatewayReturn[]): TxRange {
  const times = rows.map(({ closed_at }) => Date.parse(closed_at));
  return {
    from: new Date(Math.min(...times)).toISOString(),
    to: new Date(Math.max(...times) + 1).toISOString(),
    window: 'settled',
  };
}
