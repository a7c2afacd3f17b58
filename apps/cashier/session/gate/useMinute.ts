import { useEffect, useState } from 'react';
import { tickSetInterval } from '../../platform/tickSource';

const LOOK_MS = 5_000;

/** The time, drawn anew with each minute. */
export function useMinute(): Date {
  const [now, setNow] = useState(() => new Date());
  useEffect(() => {
    const look = () =>
      setNow((shown) => {
        const next = new Date();
        return next.getMinutes() === shown.getMinutes() ? shown : next;
      });
    return tickSetInterval(look, LOOK_MS).end;
  }, []);
  return now;
}
